#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "StatusBarItem": lights up while the player has a good: <StatusBarItem commodity="disable_repetitions">, with the
// children "icon_on" and "icon_off". Its animation "flash" tells that the game has just acted because of it.
class StatusBarItem : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void refresh();

    std::string commodity;
};
