#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "RewardCommodity": gives goods each time that something has happened often enough. The count outlives the game.
// <RewardCommodity event="event_element_opened" num="10" commodity="mana" qty="5"/>
class RewardCommodity : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    bool onEvent(const Event& event) override;

private:
    void giveWhenDue();

    std::string commodity;
    std::string event;
    int quantity = 0;
    int period = 0;    // 0: never
    int count = 0;
    std::string countKey;
};
