#pragma once

#include "goods/Commodity.h"
#include "goods/ManaSale.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JButton.h"

#include <optional>
#include <string>

// "ShopItem": a good of the shop, which is bought for mana and may be given back. Of a good that runs for a time or for
// ever one buys as much as it says itself: qty="0".
// <ShopItem name="hint1" commodity="hint1" buy_message="SHOP_BUY_MESSAGE">
// "title" and "description" say what it is and "qty" how much one gets. Of the buttons "buy", "sell", "timer" (it is at
// work) and "disabled" one is shown; "icon" tells more about it. "price" gives way to "discount" with "d_price" and
// "d_old_price" while it costs less. "glow" shines behind what the player has at work.
class ShopItem : public Widget, public JButtonDelegate, public DialogDelegate, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

protected:
    void offerPurchase();

    std::string commodityName;
    Commodity* commodity = nullptr;

private:
    // How the good stands, as far as the item shows it.
    struct State
    {
        CommodityIndicator::Kind kind = CommodityIndicator::Hidden;
        uint32_t price = 0, oldPrice = 0;
        bool isAffordable = false;
        bool operator==(const State&) const = default;
    };
    State getState() const;
    uint32_t scalePrice(uint32_t price) const;    // by how much of the good is missing, or is left to be given back
    void readPrice();
    void refresh();
    void showState(const State& state);
    bool isCheaper() const;
    void showInfo();
    void showConfirmBox(const std::string& message, const std::string& left, const std::string& right, bool withPrice);
    std::string getBuyMessage() const;
    void buy();
    void sell();
    void playBuyEffect();
    void setPicture(const std::string& path);

    std::string imagePath, priceKey;
    int quantity = 0;    // 0: as much as the good says itself
    uint32_t price = 0;
    uint32_t oldPrice = 0;    // 0: it doesn't cost less than usual
    std::string buyMessage, sellMessage, boughtMessage, longDescription;
    std::string buySound = "hint_buy";
    std::optional<State> shown;
    bool isDiscountTold = false;    // to the screen, since it is there
    EffectorGroup effects;
    ManaSale sale;
};
