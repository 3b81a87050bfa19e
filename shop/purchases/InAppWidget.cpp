#include "shop/purchases/InAppWidget.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "shop/offers/AutoOffers.h"
#include "shop/offers/ProductMana.h"
#include "shop/purchases/InAppManager.h"
#include "shop/purchases/PriceText.h"
#include "shop/widgets/CommodityWidget.h"
#include "shop/widgets/InappTimer.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
const std::string buyCommand = "msg_box_buy_inapp";

InAppManager* purchases()
{
    return getInApps();
}

int64_t countContents(const JsonDocument& settings, const std::string& commodity)
{
    int64_t amount = 0;
    for (const char* member : {"what", "bonus"})
    {
        if (const BonusPack* const pack = findBonusPack(settings.child(member).asString()))
            amount += pack->getAmount(commodity);
    }
    return amount;
}
}

int salePercent(const std::string& referenceInAppName, const JsonDocument& settings, const std::string& storeId,
                const std::string& commodity)
{
    const JsonDocument reference(config().getString(referenceInAppName));
    const StoreProduct* const usual = purchases()->getProduct(reference.child("what").asString());
    const StoreProduct* const product = purchases()->getProduct(storeId);
    const int64_t usualAmount = countContents(reference, commodity), amount = countContents(settings, commodity);
    const int64_t usualPrice = usual ? priceToNumber(*usual) : 0, price = product ? priceToNumber(*product) : 0;
    if (std::min({usualAmount, amount, usualPrice, price}) <= 0)
        return 0;
    return static_cast<int>(100 - usualAmount * price * 100 / amount / usualPrice);
}

InAppWidget::InAppWidget(const std::string& name) : Widget(name) {}

void InAppWidget::willAppear()
{
    Widget::willAppear();
    answerWhileShown(buyCommand);
    refresh();
    hearWhileShown({"e_update_inapp_widget"});
}

bool InAppWidget::onEvent(const Event&)
{
    refresh();
    return false;
}

void InAppWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (purchases() && purchases()->mapProductId(getName()) != shownProduct)
        refresh();    // doubled mana ends while the player looks
}

// What it shows

void InAppWidget::setTimer(int64_t endTime)
{
    if (auto* const timer = findChildOf<InappTimer>("timer"))
        timer->setEndTime(endTime);
}

std::string InAppWidget::addCurrency(const std::string& price) const
{
    const std::string style = getInheritedProperty("price_format");
    return formatString(style.empty() ? "%s" : style, price);
}

void InAppWidget::refresh()
{
    if (!purchases())
        return;
    shownProduct = purchases()->mapProductId(getName());
    const JsonDocument settings(config().getString(getName()));
    const std::string storeId = settings.child("id").asStringOr(getName());
    showPrice(Device::instance()->isProductListEmpty() ? nullptr : purchases()->getProduct(storeId));
    showBonus(settings);
    raisePicture();

    const int saving = salePercent("inapp1", settings, storeId, "mana");
    setChildVisible("stars", saving > 0);
    if (saving > 0)
        setChildText(*this, "text_star", false,
                     formatString(localizedText("SHOP_BONUS_SALE_PERCENTS"), std::to_string(saving)));

    if (const BonusPack* const pack = findBonusPack(settings.child("what").asString()))
        setChildText(*this, "manna", false, std::to_string(pack->getAmount("mana")));
    setChildText(*this, "pay_by_sms", true, "SHOP_PAY_BY_SMS");

    if (findChild("bought_btn", true))
    {
        for (const char* button : {"buy_btn", "buy_btn_invisible"})
            setChildVisible(button, !hasUnlimitedMana());
        setChildVisible("bought_btn", hasUnlimitedMana());
    }
    showOfferTime();
}

void InAppWidget::showPrice(const StoreProduct* product)
{
    const bool hasPrice = product && !product->price.empty();
    const std::string price = hasPrice ? addCurrency(product->price) : "";
    uint32_t oldPrice = 0;
    if (hasPrice)
    {
        setChildText(*this, "price", false, shortenPriceText(price));
        oldPrice = computeOldPrice(product, purchases()->getProduct(purchases()->getCheapestManaProduct()));
        if (oldPrice <= static_cast<uint32_t>(priceToNumber(*product)))
            oldPrice = 0;
    }
    else
        setChildText(*this, "price", true, "---");

    if (oldPrice != 0)
        setChildText(*this, "old_price", false, shortenPriceText(formatOldPrice(parsePriceTemplate(price), oldPrice)));
    for (const char* part : {"old_price", "cross_out"})
        setChildVisible(part, oldPrice != 0);
}

void InAppWidget::showBonus(const JsonDocument& settings)
{
    const InAppProduct* const product = purchases()->findProduct(getName());
    const InAppProduct::Bonus bonus = product ? product->getBonus() : InAppProduct::Bonus{};
    setTimer(bonus.pack ? bonus.endTime : 0);

    Widget* const place = findChild("abox", true);
    if (!place)
        return;
    const AutoOffers& offers = *getAutoOffers();
    const bool isDoubled =
        config().getBool("inapp_mulx2_bonuses_enabled") && offers.getOfferKind(getName()) == AutoOffers::InAppManaX2;
    if (!isDoubled)
    {
        const bool hasEnded = bonus.endTime != 0 && bonus.endTime <= currentTime();
        return BonusPackWidget::setContents(*place, hasEnded ? nullptr : bonus.pack, true);
    }

    setTimer(currentTime() + offers.getTimeLeft());
    const std::string doubled = offers.addX2Suffix(getName());
    const int more = static_cast<int>(getPackMana(findPackName(doubled)) - getPackMana(findPackName(getName())));
    showDoubleManaBox(more > 0 && purchases()->getProduct(findPackName(doubled, "id")), *place, more);
}

// The badge has its place below the picture.
void InAppWidget::raisePicture()
{
    Widget* const picture = findChild("picture");
    if (!picture)
        return;
    const Widget* const badge = findChild("abox", true);
    const float room = badge && badge->isVisible() ? 20 : 0;
    const ofRectangle& usual = picture->getOriginalRect();
    picture->setPositionXY(usual.x, usual.y - room);
}

void InAppWidget::showOfferTime()
{
    const int64_t end = getAutoOffers()->getOfferEndTime(getName());
    if (end == 0)
        return;
    setVisible(currentTime() < end);
    if (isVisible())
        setTimer(end);
}

// Buying

bool InAppWidget::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != buyCommand || params.empty())
        return false;

    std::map<std::string, std::string> members;    // each is a text 'name':'value'
    for (std::string member : params)
    {
        std::ranges::replace(member, '\'', '"');
        const JsonDocument object("{" + member + "}");
        for (const JsonNodeRef value : object.root().children())
            members[value.name()] = value.asString();
    }
    // What is on offer now is sold, also when the offer ends before the answer.
    const InAppProduct* const offered = purchases() ? purchases()->findProduct(members["param_buy"]) : nullptr;
    purchase =
        Command(members["cmd_buy"], {offered ? offered->inAppName : members["param_buy"], members["param_type"]}, "");
    showMessageBox(this, 0, params[0], "SHOP_SCR_BUY", "MESSAGEBOX_CANCEL");
    return true;
}

void InAppWidget::dialogClosed(Dialog* dialog, DialogTag)
{
    if (getAnswer(dialog) == JMessageBox::LeftButton)
        dispatchCommand(purchase);
}
