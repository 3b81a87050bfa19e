#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class Label;

// "StatusBarProgress": the progress of the current game in percent, in the child "value". `alias` is the key of the
// text around the number.
class StatusBarProgress : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;    // "event_element_opened"

private:
    void refresh();

    Label* valueLabel = nullptr;    // a child
    std::string alias;
};
