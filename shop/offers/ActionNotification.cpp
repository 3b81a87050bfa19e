/*
 * Chooses a sale to offer on the playfield and carries out the purchase when the player agrees. An
 * event tries a product with a bonus first, then a cheaper hint, and otherwise changes to the
 * shop's layout. showOffer keeps the offer in a member and passes its kind along as the dialog's
 * tag; dialogShown and dialogClosed use that tag to choose the branch and read the rest from the
 * member. The offer must therefore stay unchanged while its box is open.
 */
#include "shop/offers/ActionNotification.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "shop/offers/AutoOffers.h"
#include "shop/offers/ProductMana.h"
#include "shop/purchases/InAppManager.h"
#include "shop/purchases/PriceText.h"
#include "ui/Screens.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

#include <cstdlib>

namespace
{
// The constructor and addActionNotification share this name; the search for it is what keeps a
// screen from getting a second companion.
const std::string companionName = "ActionNotification";

// Several labels can take one text because some have a shadow that must read the same.
void setTexts(Widget& box, std::initializer_list<const char*> labels, const std::string& text)
{
    for (const char* name : labels)
        setChildText(box, name, false, text);
}

void setPicture(Widget& box, const char* name, const std::string& path)
{
    // Without a path the picture that the box already has stays.
    if (!path.empty())
        setChildImage(box, name, path);
}

void fillPackItemSlot(Widget& slot, const BonusPackItem& item)
{
    slot.setVisible(true);
    setPicture(slot, "img", item.commodity->info.icon);
    setTexts(slot, {"qty"}, std::to_string(item.amount));
    slot.setChildVisible("qty", item.showAmount);
}
}

ActionNotification::ActionNotification()
    : Widget(companionName),
      bankBox("message_box/message_box_action_bank.xml"),
      shopBox("message_box/message_box_action_shop.xml")
{
    loadXmlDocument(productIcons, getDataPath("data/inapp.xml"));
}

void ActionNotification::willAppear()
{
    Widget::willAppear();
    // If the product list has no root element, the event isn't listened for, and so hints aren't
    // offered by it either.
    if (productIcons.RootElement())
        hearWhileShown({"e_show_action"});
}

bool ActionNotification::onEvent(const Event&)
{
    if (!offerProduct() && !offerHint())    // else all that is on sale says so where it stands
        changeLayout(getAutoOffers()->getTimeLeft() > 0 ? "ShopMoney" : "Shop", "crossfade");
    return false;
}

bool ActionNotification::offerProduct()
{
    const InAppManager* const purchases = getInApps();
    // Any of these rules out products only; onEvent still goes on to the hints.
    if (!purchases || !Device::instance()->hasInAppSupport() || hasUnlimitedMana())
        return false;
    for (const InAppProduct& product : purchases->getProducts())
    {
        const BonusPack* const bonus = product.getBonus().pack;
        if (!bonus)
            continue;
        // The bonus is written into a document parsed for this offer, so the setting in the config
        // keeps its own text. The first product with a pack wins.
        JsonDocument data(config().getString(product.inAppName));
        data.getOrCreateChild("bonus", JsonString).setString(bonus->name);    // it may come for a while only
        showOffer({ActionOffer::Shop, product.inAppName, data.toString()});
        return true;
    }
    return false;
}

bool ActionNotification::offerHint()
{
    for (const char* name : {"hint3", "hint2", "hint1"})
    {
        const Commodity* const hint = findCommodity(name);
        const int discount = getAutoOffers()->getDiscount(hint);
        // Only a negative percentage is an offer. At a price of 100 and -30, hint1 is offered with
        // {"hint1": -30} and a mana price of 70.
        if (discount >= 0)
            continue;
        showOffer({ActionOffer::Bank, name, formatString(R"({"%s": %d})", name, discount),
                   reducePrice(hint->info.getPrice(), discount)});
        return true;
    }
    return false;
}

void ActionNotification::showOffer(const ActionOffer& newOffer)
{
    // Kept before the box is filled, because the callbacks take the name, data and price from
    // here.
    offer = newOffer;
    JMessageBox& box = offer.kind == ActionOffer::Bank ? bankBox : shopBox;
    fillMessageBox(&box, this, offer.kind, "", "SHOP_SCR_BUY", "MESSAGEBOX_CANCEL");
}

void ActionNotification::dialogShown(Dialog*, DialogTag tag)
{
    const JsonDocument data(offer.data);
    if (data.isEmpty())
        return;
    if (tag == ActionOffer::Bank)
        fillBankBox(data);
    else if (tag == ActionOffer::Shop)
        fillShopBox(data);
}

void ActionNotification::dialogClosed(Dialog* dialog, DialogTag tag)
{
    // Buying hangs on the left button alone, which showOffer labels SHOP_SCR_BUY; any other answer
    // leaves everything as it was.
    if (getAnswer(dialog) != JMessageBox::LeftButton)
        return;
    if (tag == ActionOffer::Bank)
        buyOfferWithMana();
    else if (tag == ActionOffer::Shop)
        buyOfferProduct();
}

// A good for mana

void ActionNotification::fillBankBox(const JsonDocument& data)
{
    const Commodity* const good = findCommodity(offer.name);
    if (!good)
        return;
    setPicture(bankBox, "icon", good->info.iconBig);
    setTexts(bankBox, {"qty"}, formatString("+%d", good->info.amount));
    // A good whose amount is 0 would read "+0", so the label is hidden.
    bankBox.setChildVisible("qty", good->info.amount != 0);

    const uint32_t price = good->info.getPrice();
    // The sign is forced, so 30 and -30 both give "-30%" and lower the price. The reduced price is
    // worked out here for display, while buyOfferWithMana charges offer.manaPrice; whoever calls
    // showOffer has to pass a matching one.
    const int discount = -static_cast<int>(std::abs(data.child(offer.name).asInt()));
    setTexts(bankBox, {"price"}, std::to_string(price));
    setTexts(bankBox, {"discount", "discount_shadow"}, std::to_string(reducePrice(price, discount)));
    setTexts(bankBox, {"discount_percent", "discount_percent_shadow"}, formatString("%d%%", discount));
}

void ActionNotification::buyOfferWithMana() const
{
    Commodity* const good = findCommodity(offer.name);
    if (!good)
        return;
    const CommodityIndicator state = good->getIndicator();
    // The price is scaled by the good's current factor and cut to whole mana: 25 at a factor of
    // 0.5 costs 12. The good is added only once pay has succeeded, and an amount of 0 is replaced
    // by the quantity from the indicator.
    if (pay(static_cast<uint32_t>(static_cast<float>(offer.manaPrice) * state.priceFactor)))
        good->add(good->info.amount != 0 ? good->info.amount : state.quantity, true);
}

// A product for money

void ActionNotification::fillShopBox(const JsonDocument& data)
{
    const BonusPack* const bonus = findBonusPack(data.child("bonus").asString());
    for (size_t i = 0; i < 2; ++i)
    {
        Widget* const slot = shopBox.findChild("slot_" + std::to_string(i), true);
        if (!slot)
            continue;
        // The box is used again for later offers, so a slot is hidden first and comes back only if
        // this pack has an item for it. Items beyond the second aren't shown.
        slot->setVisible(false);
        if (bonus && i < bonus->items.size())
            fillPackItemSlot(*slot, bonus->items[i]);
    }
    // "what" names the pack that is sold, and its first item supplies the mana figure.
    if (const BonusPack* const pack = findBonusPack(data.child("what").asString()); pack && !pack->items.empty())
        setTexts(shopBox, {"mana"}, std::to_string(pack->items[0].amount));
    if (const TiXmlElement* const root = productIcons.RootElement())
    {
        const TiXmlElement* const product = root->FirstChildElement(offer.name);
        setPicture(shopBox, "bag", product ? getXmlText(product->FirstChildElement("icon")) : "");
    }

    const InAppManager& purchases = *getInApps();
    const StoreProduct* const product = purchases.getProduct(data.child("id").asString());
    const uint32_t oldPrice = computeOldPrice(product, purchases.getProduct(purchases.getCheapestManaProduct()));
    if (product)
    {
        const std::string price = formatString(getPropertyOr(&shopBox, "price_format", "%s"), product->price);
        // The old price is written in the form of the new one: with "$%s" a price of 0.99 reads
        // "$0.99" and the old one gets its dollar sign too.
        setTexts(shopBox, {"old_price"}, formatOldPrice(parsePriceTemplate(price), oldPrice));
        setTexts(shopBox, {"new_price", "new_price_shadow"}, price);
    }
    // An old price of 0 means there is nothing to compare with, so the line goes along with the
    // text.
    for (const char* part : {"old_price", "line"})
        shopBox.setChildVisible(part, oldPrice > 0);
}

void ActionNotification::buyOfferProduct() const
{
    Application::instance()->handleCommand("buy_energy", {offer.name});
}

void addActionNotification(Widget& screen)
{
    if (!screen.findChild(companionName, true))
        screen.adopt(std::make_unique<ActionNotification>(), 0);
}
