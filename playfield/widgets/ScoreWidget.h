#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class JsonDocument;

// "ScoreWidget": one or two numbers that come with an event, {"value": [12, 40], "playAni": true}, in the text "value".
// Unless playAni is false it then asks for an animation with an event of its own.
// <ScoreWidget two="1" alias="SCORE_OF" catch="e_score" send="e_score_animation">
class ScoreWidget : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void show(const JsonDocument& record);

    bool hasTwo = false;
    std::string format;    // or its key; "" for the plain numbers
    std::string followEvent;
    std::string playEvent;
};
