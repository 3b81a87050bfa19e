#pragma once

#include "core/EventDispatcher.h"
#include "goods/ManaSale.h"
#include "ui/widgets/JButton.h"

#include <string>

class Commodity;

void openShopAt(const std::string& good);    // shows the good, wherever in the list it stands

// "ArtHintItem": one kind of hint with what is left of it. The screen that offers it hears of the player's choice by
// "event_artifact_use_hint" with the name of the good, or "event_artifact_need_buy_hint".
// <ArtHintItem commodity="hint1" desc="SHOP_HINT1_LONG">
// Children, of which any may be missing: the buttons "use", "use_d" (shown while there is none) and "buy"; the texts
// "desc", "remain" and, until the next one comes, "timer" in place of "text"; the progress "bar"; "use_disable" and
// "border_disable" are only shown while there is none, "border_enable" while there is one or one is on its way. Where
// an advertisement brings one, "hint_for_ad_" and the row's name stands in place of the buttons, with its "ad_button".
//
// Where more can be bought for mana, it is told at what price, how many at once and how to ask; "price" shows it:
// <ArtHintItem commodity="ha_show_ele" price="price_show_ele" qty="3" msg_buy="BUY" msg_no_mana="ENOUGH_MANA">
class ArtHintItem : public Widget, public JButtonDelegate, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;
    void showBuyBox();
    void buyMore();    // in the shop

private:
    bool shouldOfferAd();
    void refresh();
    void showRecharge(int64_t remaining, int64_t interval);

    std::string commodityName;
    std::string description;
    Commodity* commodity = nullptr;
    bool adPresent = false;    // there is an advertisement to be watched
    bool offersAd = false;

    int price = 50;
    int quantity = 10;
    std::string buyMessage, noManaMessage;
    ManaSale sale;
};
