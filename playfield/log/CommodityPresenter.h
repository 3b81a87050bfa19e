#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

#include <string>
#include <vector>

// Goods that play brings by itself, from "data/present.xml":
// <present event="event_element_opened" openedNumber="10" gameType="main" rewards="mana" quantity="5"/> after every ten
// events, <present gameID="quest_1" gameType="quest" rewards="mana" quantity="20"/> once, when that game is first
// played. With a format, title, name and icon the log tells of it.
struct PresentInfo
{
    std::string infoID;
    std::string gameType;
    bool enabled = true;
    std::string format, name, title, icon;
    std::string rewards;    // the good
    int quantity = 0;
    std::string event;
    unsigned openedNumber = 0;    // events for one present; 0: none ever
    std::string gameID;
};

// Hands the presents out while its screen is shown.
class CommodityPresenter : public Widget, public EventListener
{
public:
    CommodityPresenter();

    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void givePresent(const PresentInfo& present);
    void give(const PresentInfo& present, int times);

    std::vector<PresentInfo> presents;
};

// "FirstVisitBonus": a bonus pack for whoever sees this widget for the first time. Properties: "pack_id", the setting
// "cfg_id" that remembers it, and "desc", a text for the box.
class FirstVisitBonus : public Widget
{
public:
    using Widget::Widget;
    void willAppear() override;
};
