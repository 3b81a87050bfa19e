/*
 * Shows the numbers that arrive with an event and may ask for an animation. Appearing and events
 * both go through show(), the first with a record made up here. Text and animation are decided
 * apart from each other, so a record may cause either alone.
 */
#include "playfield/widgets/ScoreWidget.h"

#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/widgets/Label.h"

void ScoreWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    hasTwo = getXmlAttributeInt(element, "two") != 0;
    format = getXmlAttribute(element, "alias");
    followEvent = getXmlAttribute(element, "catch");
    playEvent = getXmlAttribute(element, "send");
}

void ScoreWidget::willAppear()
{
    Widget::willAppear();
    // Zeros fill the label before the first event, and playAni false keeps this from starting an
    // animation.
    show(JsonDocument(R"({"value": [0, 0], "playAni": false})"));
    hearWhileShown({followEvent});
}

bool ScoreWidget::onEvent(const Event& event)
{
    if (const auto* record = event.data.as<JsonDocument>())
        show(*record);
    return false;
}

void ScoreWidget::show(const JsonDocument& record)
{
    auto* label = findChildOf<Label>("value");
    if (!label || record.isEmpty())
        return;

    // If the value is no array, the old text stays.
    if (const JsonNodeRef value = record.child("value"); value.isArray())
    {
        const int first = static_cast<int>(value.at(0).asInt()), second = static_cast<int>(value.at(1).asInt());
        const std::string plain = groupDigits(first) + (hasTwo ? "/" + groupDigits(second) : "");
        label->setText(false, format.empty() ? plain : formatString(localizedText(format), first, second));
    }
    const JsonNodeRef play = record.child("playAni");
    // Only an explicit false holds the animation back; a record without playAni still sends
    // "play".
    if (playEvent.empty() || (play.type() == JsonBool && !play.asBool()))
        return;
    std::vector<std::string> command = {"play"};
    sendEvent(playEvent, this, &command);
}
