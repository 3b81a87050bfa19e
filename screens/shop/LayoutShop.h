#pragma once

#include "core/EventDispatcher.h"
#include "ui/Layout.h"
#include "ui/animation/EffectorChain.h"

#include <deque>
#include <string>

class Label;
class PriceTag;
class JImage;

// "LayoutShop": sells goods for mana. What was bought flies from its item, which is called like the good, to where
// "status_bar" shows what is at work.
class LayoutShop : public Layout, public EventListener
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void layoutChildren() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    void showMana();
    void announceDiscounts();
    bool playPurchase(const std::string& good);    // false: nothing on the screen to fly to
    void playNextPurchase();
    void fly(JImage& icon, const Widget& target, const ofPoint& end, float sideways);

    Label* manaLabel = nullptr;    // children
    PriceTag* manaTag = nullptr;
    uint32_t shownMana = 0;
    bool hasDiscounts = false;    // on this visit
    EffectorChain flights;
    std::deque<std::string> waitingGoods;    // bought while another one was on its way
};
