/*
 * Turns a piece of news into text for the player, and into XML for the log and back. Message and
 * values are stored as they were given and looked up in getText(), so old news follows a change of
 * language. The tag name depends on the number of values, but deserialize() goes by the elements
 * inside, so one class can read back all three kinds.
 */
#include "goods/NotificationInfo.h"

#include "core/Clock.h"
#include "core/LocalizedText.h"
#include "core/ReadNumber.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/dialogs/LayoutsDictionary.h"

#include <algorithm>
#include <array>

// values must not hold more than this, since getText() copies them into an array of this size.
static constexpr std::size_t mostValues = 3;

NotificationInfo::NotificationInfo()
{
    setTime(currentTime());
}

NotificationInfo::NotificationInfo(const std::string& message, const std::string& icon, const std::string& clickCommand,
                                   const std::string& clickParam)
    : NotificationInfo()
{
    this->message = message;
    this->icon = icon;
    this->clickCommand = clickCommand;
    this->clickParam = clickParam;
    // The key is looked up at creation, so the dictionary has to be available by then for
    // serialize() to write the key.
    clickParamKey = clickParam.empty() ? "" : findLayoutsDictionaryKey(clickParam);
}

NotificationInfo2::NotificationInfo2(const std::string& message, const std::string& value, const std::string& icon)
    : NotificationInfo(message, icon)
{
    values = {value};
}

NotificationInfo3::NotificationInfo3(const std::string& message, const std::string& value1, const std::string& value2,
                                     const std::string& icon)
    : NotificationInfo(message, icon)
{
    values = {value1, value2};
}

std::string NotificationInfo::getText() const
{
    const std::string text = localizedText(message);
    // A message without values is not treated as a format, so a percent sign in it is shown as it
    // stands.
    if (values.empty())
        return text;

    std::array<std::string, mostValues> texts;
    std::ranges::transform(values, texts.begin(), localizedText);
    // Gaps beyond the given values receive empty strings.
    return formatString(text, texts[0], texts[1], texts[2]);
}

std::string NotificationInfo::getTagName() const
{
    // Two values give "Notification3", in line with the class that holds them.
    return values.empty() ? "Notification" : "Notification" + std::to_string(values.size() + 1);
}

static void addText(TiXmlElement* element, const std::string& tag, const std::string& text)
{
    addXmlText(addXmlElement(element, tag), text);
}

static std::string readText(const TiXmlElement* element, const std::string& tag)
{
    return getXmlText(element->FirstChildElement(tag));
}

bool NotificationInfo::serialize(TiXmlElement* element) const
{
    for (std::size_t i = 0; i < values.size(); ++i)
        addText(element, "Val" + std::to_string(i + 1), values[i]);
    addText(element, "Msg", message);
    addText(element, "Icon", icon);
    addText(element, "Shown", shown ? "1" : "0");
    // Parameter and handler belong to the command. Without one they are not written and are gone
    // after the next load.
    if (!clickCommand.empty())
    {
        addText(element, "ClickCmd", clickCommand);
        if (!clickParam.empty())
            addText(element, "ClickParam", clickParamKey.empty() ? clickParam : clickParamKey);
        if (!clickHandler.empty())
            addText(element, "ClickHandler", clickHandler);
    }
    addText(element, "Time", std::to_string(getTime()));
    return true;
}

bool NotificationInfo::deserialize(const TiXmlElement* element)
{
    values.clear();
    // A missing element is skipped, not kept as an empty value, so the values after it move up.
    for (const char* tag : {"Val1", "Val2", "Val3"})
        if (element->FirstChildElement(tag))
            values.push_back(readText(element, tag));

    message = readText(element, "Msg");
    icon = readText(element, "Icon");
    shown = getXmlTextInt(element->FirstChildElement("Shown")) != 0;
    clickCommand = readText(element, "ClickCmd");
    clickHandler = readText(element, "ClickHandler");

    // A parameter found in the dictionary was saved as a key: "Awards" may become "Achievements",
    // and "Awards" is kept for the next save. One that is not found is taken literally and has no
    // key.
    const std::string parameter = readText(element, "ClickParam");
    const std::string meaning = parameter.empty() ? "" : getLayoutsDictionaryText(parameter);
    clickParam = meaning.empty() ? parameter : meaning;
    clickParamKey = meaning.empty() ? "" : parameter;

    int64_t time = currentTime();
    readInteger(readText(element, "Time"), time);
    setTime(time);
    return true;
}
