#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

#include <string>

// "HOGGameProgress": its child "value" tells how many things have been found, of how many. <HOGGameProgress
// alias="%d/%d">
class HOGGameProgress : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void refresh();

    std::string format = "%d/%d";    // or the key of one
};
