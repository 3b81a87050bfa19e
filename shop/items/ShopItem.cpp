/*
 * Sells one commodity for mana, or takes it back. loadFromXml() finds it and its texts,
 * willAppear() reads the price, and from then on update() compares the present state with the
 * shown one and repaints on a change. A button leads to a message box tagged with the kind of
 * indicator at that moment, and dialogClosed() buys or sells if the kind is still the same. The
 * prices are stored without the indicator's factor, which is applied whenever one is shown,
 * charged or refunded.
 */
#include "shop/items/ShopItem.h"

#include "core/Config.h"
#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "media/ImageLoaderThread.h"
#include "media/sound/SoundManager.h"
#include "shop/offers/AutoOffers.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/animation/Actions.h"
#include "ui/animation/ParticleWidget.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
// "a.png" becomes "/shop/a.png"; a name that has a folder already stays as it is, and so does an
// empty one.
std::string addFolder(const std::string& picture)
{
    return picture.empty() || picture.find_first_of("/\\") != std::string::npos ? picture : "/shop/" + picture;
}

// In per cent, never above 0: the better one of what an offer and what the settings give.
int getDiscount(const Commodity* good, const std::string& name)
{
    const JsonDocument discounts(config().getString("price_shop_discounts"));
    const int configured = static_cast<int>(discounts.child(name).asInt());
    // Discounts are negative, so the smallest is the best: -20 from the settings and -30 from an
    // offer give -30. The 0 keeps a positive number from raising the price.
    return std::min({configured, getAutoOffers()->getDiscount(good), 0});
}

float flashFiveTimes(float t)
{
    // The sine passes through zero at every fifth of the time and peaks at 0.1, 0.3 and so on. At
    // the end it would be zero again, so from 1 on the full value is returned.
    return t < 1 ? std::abs(std::sin(5 * pi * t)) : 1;
}
}

void ShopItem::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    // What the commodity itself says serves as the default, so the attributes of the element take
    // precedence.
    commodityName = getXmlAttribute(element, "commodity", commodityName);
    commodity = findCommodity(commodityName);
    const CommodityInfo info = commodity ? commodity->info : CommodityInfo();

    imagePath = addFolder(getXmlAttribute(element, "image", info.icon));
    if (const std::string title = getXmlAttribute(element, "title"); !title.empty())
        setChildText(*this, "title", true, title);
    if (const std::string text = getXmlAttribute(element, "desc", info.shortDesc); !text.empty())
        setChildText(*this, "description", true, text);
    buyMessage = getXmlAttribute(element, "buy_message", buyMessage);
    sellMessage = getXmlAttribute(element, "sell_message", sellMessage);
    boughtMessage = getXmlAttribute(element, "bought_message", boughtMessage);
    longDescription = getXmlAttribute(element, "longdesc", info.longDesc);
    buySound = getXmlAttribute(element, "sfx_buy", buySound);

    priceKey = getXmlAttribute(element, "price", info.priceKey);
    CommodityManager* const goods = getCommodities();
    // What a pack of the same name holds comes first, then "qty", then the commodity's own amount.
    // If the result is 0, buy() and sell() ask the indicator instead.
    const BonusPack* const pack = goods && commodityName != "bonuspack" ? goods->getBonusPack(commodityName) : nullptr;
    quantity = pack ? pack->getAmount(commodityName) : 0;
    if (quantity == 0)
        quantity = getXmlAttributeInt(element, "qty", info.amount);
    if (quantity != 0)
        setChildText(*this, "qty", false, "+" + std::to_string(quantity));
}

void ShopItem::readPrice()
{
    price = config().getInt(priceKey);
    const int discount = getDiscount(commodity, commodityName);
    // 0 stands for "no discount", which isCheaper() relies on.
    oldPrice = discount != 0 ? price : 0;
    price = reducePrice(price, discount);
}

void ShopItem::willAppear()
{
    Widget::willAppear();
    // Looked up again, as it may have changed since loading. Without one the item stays inert:
    // refresh(), the buttons and the boxes all check for it.
    commodity = findCommodity(commodityName);
    if (!commodity)
        return;
    for (const char* name : {"buy", "sell", "timer", "disabled", "icon"})
        if (auto* const button = findChildOf<JButton>(name))
            button->delegate = this;
    // With nothing shown, the refresh() below repaints in any case. A discount is announced anew
    // each time the item appears.
    shown.reset();
    isDiscountTold = false;
    readPrice();
    refresh();
    hearWhileShown({"e_update_inapp_widget"});    // an offer begins or ends

    // Somebody who ran out of it was sent here.
    const std::string request = getMessageQueue()->getMessage("shop_item_" + commodityName);
    if (!request.empty() && JsonDocument(request).child("cmd").asString() == "show_icon")
        showInfo();
}

bool ShopItem::onEvent(const Event&)
{
    // Reading is enough: the next update() sees that the state differs and repaints.
    readPrice();
    return false;
}

void ShopItem::loadResources(bool asynchronous)
{
    Widget::loadResources(asynchronous);
    // Ahead of time the picture is just preloaded; the icons get it in the call that isn't
    // asynchronous.
    if (asynchronous)
        preloadImage(imagePath);
    else
        setPicture(imagePath);
}

void ShopItem::unloadResources()
{
    setPicture("");
    Widget::unloadResources();
}

void ShopItem::setPicture(const std::string& path)
{
    for (const char* name : {"icon", "anim_icon"})
        setChildImage(*this, name, path);
}

void ShopItem::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    refresh();
    effects.update(elapsedMs);
    // The flag is touched only once the item is cheaper, so a discount that begins later is still
    // told, but not more than once per appearance.
    if (shown && isCheaper() && !std::exchange(isDiscountTold, true))
        sendTextEvent("e_shop_discount", this, commodityName);
}

bool ShopItem::isCheaper() const
{
    // Needs shown to be set: update() checks that first, and showState() fills it before asking.
    return oldPrice != 0 && shown->kind != CommodityIndicator::Active;
}

// What the item shows

uint32_t ShopItem::scalePrice(uint32_t fullPrice) const
{
    // Fractions are cut off: 15 at a factor of 0.5 costs 7.
    return static_cast<uint32_t>(static_cast<float>(fullPrice) * commodity->getIndicator().priceFactor);
}

ShopItem::State ShopItem::getState() const
{
    // The mana is part of the state, so the buttons also change when the player gains or spends
    // some elsewhere.
    return {commodity->getIndicator().kind, scalePrice(price), scalePrice(oldPrice), canPay(scalePrice(price))};
}

void ShopItem::refresh()
{
    if (!commodity)
        return;
    const State state = getState();
    if (shown != state)
        showState(state);
}

void ShopItem::showState(const State& state)
{
    shown = state;
    const bool isOnSale = state.kind == CommodityIndicator::Buyable;
    // The conditions exclude each other, so at most one of these buttons is visible. "disabled"
    // serves two cases: a hidden indicator, and a good that the player can't pay for.
    const std::pair<const char*, bool> buttons[] = {
        {"buy", isOnSale && state.isAffordable},
        {"sell", state.kind == CommodityIndicator::Active},
        {"timer", state.kind == CommodityIndicator::Full},
        {"disabled", state.kind == CommodityIndicator::Hidden || (isOnSale && !state.isAffordable)}};

    const bool showsOldPrice = isCheaper();
    Widget* priceHolder = this;    // or the button, which then takes the price along when it is pressed
    for (const auto& [name, isActive] : buttons)
    {
        auto* const button = findChildOf<JButton>(name);
        if (!button)
            continue;
        button->setVisible(isActive);
        if (!isActive)
            continue;
        // A button without a picture for the discount keeps its usual look.
        button->setState(showsOldPrice && button->getStateImage("discount") ? "discount" : "");
        if (button->findChild("price", true))
            priceHolder = button;
    }
    setChildVisible("glow", state.kind == CommodityIndicator::Active || state.kind == CommodityIndicator::Full);

    priceHolder->setChildVisible("discount", showsOldPrice);
    priceHolder->setChildVisible("price", !showsOldPrice);
    setChildText(*priceHolder, showsOldPrice ? "d_price" : "price", false, unsignedToString(state.price));
    if (showsOldPrice)
        setChildText(*priceHolder, "d_old_price", false, unsignedToString(state.oldPrice));
    setChildVisible("tag", showsOldPrice);
    markLayoutDirty();    // another button stands in the middle
}

// What the player does

void ShopItem::buttonClicked(JButton* button)
{
    if (!commodity)
        return;
    const std::string& name = button->getName();
    if (name == "buy")
    {
        sendTextEvent("event_shop_item_click", this, commodityName);
        offerPurchase();
    }
    else if (name == "sell")
        showConfirmBox(sellMessage, "MESSAGEBOX_YES", "MESSAGEBOX_NO", true);
    else if (name == "timer")
        showConfirmBox(boughtMessage.empty() ? "SHOP_ALREADY_BOUGHT" : boughtMessage, "DISMISS", "", false);
    else if (name == "disabled" && commodity->getIndicator().kind != CommodityIndicator::Hidden)
        sale.tellNoMana(scalePrice(price));
    else if (name == "icon")
        showInfo();
}

void ShopItem::offerPurchase()
{
    showConfirmBox(getBuyMessage(), "MESSAGEBOX_YES", "MESSAGEBOX_NO", true);
}

std::string ShopItem::getBuyMessage() const
{
    const std::string title = localizedText(commodity->info.title), message = localizedText(buyMessage);
    // Without a title or a text for the message there is nothing to fill in, and the plain key is
    // passed on.
    return title.empty() || message.empty() ? buyMessage : formatString(message, title);
}

void ShopItem::showInfo()
{
    const std::string& message = boughtMessage.empty() ? longDescription : boughtMessage;
    const State state = getState();
    // The left button does what the shown text says: buy, sell or just close. The box is tagged
    // with the kind, so dialogClosed() takes the same path as for the other buttons.
    if (state.kind == CommodityIndicator::Buyable && state.isAffordable)
        showConfirmBox(message, "SHOP_SCR_BUY", "MESSAGEBOX_CANCEL", true);
    else if (state.kind == CommodityIndicator::Active)
        showConfirmBox(message, "SHOP_SCR_SELL", "MESSAGEBOX_CANCEL", true);
    else
        showConfirmBox(message, "DISMISS", "", false);
}

void ShopItem::showConfirmBox(const std::string& message, const std::string& left, const std::string& right,
                              bool withPrice)
{
    if (message.empty())
        return;
    // The tag is what dialogClosed() compares with the kind at the time of the answer.
    JMessageBox* const box = showMessageBox(this, commodity->getIndicator().kind, message, left, right);
    if (box)
        box->setPrice(withPrice ? unsignedToString(scalePrice(price)) : "");
}

void ShopItem::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (getAnswer(dialog) != JMessageBox::LeftButton || !commodity)
        return;
    const CommodityIndicator::Kind kind = commodity->getIndicator().kind;
    if (kind != static_cast<CommodityIndicator::Kind>(tag))
        return;    // its time ran out while the player was asked whether to give it back
    if (kind == CommodityIndicator::Buyable)
        buy();
    else if (kind == CommodityIndicator::Active)
        sell();
}

void ShopItem::buy()
{
    const Commodity* const mana = findCommodity("mana");
    // Noted before paying, so the statistic can tell what was spent: 30 free and 50 paid before, 0
    // and 40 after, are reported as 30 and 10.
    const uint32_t free = mana ? mana->getFreeAmount() : 0, paid = mana ? mana->getBoughtAmount() : 0;
    const int amount = quantity != 0 ? quantity : commodity->getIndicator().quantity;
    // Payment comes first; if it fails, nothing is handed over and no event is sent.
    if (!sale.charge(scalePrice(price)))
        return;

    commodity->add(static_cast<uint32_t>(amount), true);
    refresh();
    playBuyEffect();
    sendEvent("event_shop_item_buy", this, commodity);
    sendTextEvent("event_shop_item_buy_statistic", this,
                  formatString("%s&free_mana=%u&paid_mana=%u&unlimited_mana=%d", commodityName,
                               free - mana->getFreeAmount(), paid - mana->getBoughtAmount(), hasUnlimitedMana()));
    sendTextEvent("event_shop_item_anim", this, getName());
    playSoundIfEnabled(buySound);
}

void ShopItem::sell()
{
    const auto amount = static_cast<uint32_t>(quantity != 0 ? quantity : commodity->getIndicator().quantity);
    Commodity* const mana = findCommodity("mana");
    // The player must still hold the full amount, or nothing is taken and nothing refunded.
    if (!mana || commodity->getAmount() < amount)
        return;
    // Worked out before the good is given back, since the factor comes from its indicator, which
    // may change with that.
    const uint32_t refund = scalePrice(price);
    commodity->giveBack(amount);
    mana->add(refund, false);
    sendEvent("event_shop_item_sold", this, commodity);
    sendTextEvent("event_shop_item_anim", this, getName());
}

void ShopItem::playBuyEffect()
{
    // Drops a flash that is still running, so that two don't work on the same icon.
    effects.clear();
    auto* const icon = findChildOf<JButton>("icon");
    if (!icon)
        return;
    // The flash changes the top byte from 0 to 0xFF and leaves the colour itself alone.
    const uint32_t color = icon->getColor() & 0xFFFFFF;
    effects.addEffector(std::make_unique<ActionColor>(icon, color, color | 0xFF000000, 700, flashFiveTimes));

    auto burst = std::make_unique<ParticleWidget>("", "effects/burst.xml");
    burst->setLifetime(100);
    const int aboveTheCards = 2010;
    ParticleWidget* const sparks = icon->getParent()->adopt(std::move(burst), aboveTheCards);
    // Added while the screen is already shown, so it is told here that it appears.
    sparks->willAppear();
    const ofRectangle& place = icon->getRect();
    // The middle of the icon: at x 40 and a width of 60 that is 70. Both have the same parent, so
    // the coordinates fit.
    sparks->setPositionXY(place.x + place.width / 2, place.y + place.height / 2);
}
