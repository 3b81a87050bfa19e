#include "playfield/widgets/ScoreWidget.h"

#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/widgets/Label.h"

void ScoreWidget::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    const bool hasTwo = getXmlAttributeInt(element, "two") != 0;
    format = getXmlAttribute(element, "alias", hasTwo ? "%d/%d" : "%d");
    followEvent = getXmlAttribute(element, "catch");
    playEvent = getXmlAttribute(element, "send");
}

void ScoreWidget::willAppear()
{
    Widget::willAppear();
    show(JsonDocument(R"({"value": [0, 0], "playAni": false})"));
    EventDispatcher::instance().subscribe(followEvent, this);
}

void ScoreWidget::didDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::didDisappear();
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

    if (const JsonNodeRef value = record.child("value"); value.isArray())
    {
        const std::string text = localizedText(format);
        const int first = static_cast<int>(value.at(0).asInt()), second = static_cast<int>(value.at(1).asInt());
        label->setText(false, value.childCount() == 1 ? formatString(text, first) : formatString(text, first, second));
    }
    const JsonNodeRef play = record.child("playAni");
    if (playEvent.empty() || (play.type() == JsonBool && !play.asBool()))
        return;
    std::vector<std::string> command = {"play"};
    sendEvent(playEvent, this, &command);
}
