/*
 * Shows what is left of one good and turns clicks into events for others to act on. Appearing
 * looks up the good, starts listening and settles whether an advertisement is offered; from then
 * on refresh redraws the row after each event heard and, while the good recharges, with every
 * update. Buying is separate: showBuyBox either hands the goods over directly or leaves that to
 * the sale's callback.
 */
#include "progression/hints/ArtHintItem.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/FormatTime.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityHint.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "progression/hints/AdHintListener.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/ProgressBarWidget.h"

#include <algorithm>

void openShopAt(const std::string& good)
{
    // The name goes into the JSON as it is, so it must hold no quotes or backslashes.
    getMessageQueue()->addMessage("q_scroll_to_element",
                                  formatString(R"({"scrollID": "scroll_field", "itemID": "%s"})", good));
    changeLayout("Shop", "crossfade");
}

void ArtHintItem::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    commodityName = getXmlAttribute(element, "commodity", commodityName);
    description = getXmlAttribute(element, "desc", description);
    // The attribute holds the name of a config entry, not a number; without it the default price
    // stays.
    if (const std::string key = getXmlAttribute(element, "price"); !key.empty())
        price = config().getInt(key);
    quantity = getXmlAttributeInt(element, "qty", quantity);
    buyMessage = getXmlAttribute(element, "msg_buy", buyMessage);
    noManaMessage = getXmlAttribute(element, "msg_no_mana", noManaMessage);
}

void ArtHintItem::willAppear()
{
    Widget::willAppear();
    commodity = getCommodities()->getCommodity(commodityName);
    for (const char* name : {"use", "use_d", "buy"})
        if (auto* button = findChildOf<JButton>(name))
            button->delegate = this;
    setChildText(*this, "desc", true, description);
    setChildText(*this, "price", false, std::to_string(price));
    // Must come before shouldOfferAd, whose request can be answered within the call; a row not yet
    // listening would miss the answer.
    hearWhileShown({"commodity_cgf_changed", "EVENT_AD_PRESENCE_RESPONSE"});

    offersAd = shouldOfferAd();
    if (Widget* const ad = findChild("hint_for_ad_" + getName(), true))
    {
        ad->setVisible(offersAd);
        ad->setButtonDelegate(this, true);
    }
    // An answer within shouldOfferAd has already caused a refresh, but with the former offersAd,
    // so the buttons are set again here.
    refresh();
}

bool ArtHintItem::shouldOfferAd()
{
    // Only a good that has run out is worth a request; with any left the row keeps its normal
    // buttons.
    if (!commodity || commodity->getAmount() != 0 || !getAdHints()->isAdAvailable(commodityName))
        return false;
    AdPresenceQuery query = {getName(), false};
    sendEvent("EVENT_AD_PRESENCE_REQUEST", nullptr, &query);    // the answer may come at once
    return adPresent;
}

void ArtHintItem::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (commodity && commodity->needsRecharge())
        refresh();    // its time runs
}

bool ArtHintItem::onEvent(const Event& event)
{
    // Every row hears every answer, so the name picks out its own. Other events carry other data
    // and only lead to the redraw.
    if (const auto* const answer = event.data.as<AdPresenceQuery>(); answer && answer->name == getName())
        adPresent = answer->present;
    refresh();
    return false;
}

void ArtHintItem::buttonClicked(JButton* button)
{
    // Whatever is neither "use" nor "ad_button" asks to buy, and that includes "use_d", which
    // stands in for "use" when none is left.
    if (button->getName() == "use")
        sendTextEvent("event_artifact_use_hint", this, commodityName);
    else if (button->getName() == "ad_button")
        sendTextEvent("event_ad_hint_clicked", nullptr, commodityName);
    else
        sendEvent("event_artifact_need_buy_hint", this, this);
}

// What the row shows

void ArtHintItem::refresh()
{
    if (!commodity)
        return;
    const uint32_t count = commodity->getAmount();
    setChildText(*this, "remain", false, std::to_string(count));
    setChildVisible("use", count > 0 && !offersAd);
    setChildVisible("use_d", count == 0 && !offersAd);
    setChildVisible("use_disable", count == 0);

    // Only a CommodityHint can tell its recharge time; for other goods this is null and "text"
    // stays in place of "timer".
    const auto* hint = dynamic_cast<const CommodityHint*>(commodity);
    const bool recharges = count == 0 && hint && hint->needsRecharge();
    setChildVisible("timer", recharges);
    setChildVisible("text", !recharges);
    setChildVisible("border_enable", count > 0 || recharges);
    setChildVisible("border_disable", count == 0);
    if (recharges)
        showRecharge(hint->getRechargeTime() - Application::instance()->drawTime(), hint->getRechargeInterval());
    else if (auto* bar = findChildOf<ProgressBarWidget>("bar"))
        bar->restoreImages();
}

void ArtHintItem::showRecharge(int64_t remaining, int64_t interval)
{
    setChildText(*this, "timer", false, formatTime(remaining));
    // The bar fills as the time runs down: 30 remaining of 120 gives 0.75. An overdue recharge is
    // clamped to a full bar, and an interval of 0 gives one without dividing.
    if (auto* bar = findChildOf<ProgressBarWidget>("bar"))
        bar->setValue(interval > 0 ? 1 - std::clamp(static_cast<double>(remaining) / interval, 0.0, 1.0) : 1);
}

// Buying more

void ArtHintItem::showBuyBox()
{
    // Shared by both ways of buying. It reads the good and the quantity when it runs, which for a
    // sale may be later, so the row must still exist then.
    const auto handOver = [this]
    {
        if (commodity)
            commodity->add(quantity, false);
    };
    if (hasUnlimitedMana())
        return handOver();
    sale.offer({.price = static_cast<uint32_t>(price),
                .question = formatString(localizedText(buyMessage), quantity),
                .noManaText = noManaMessage,
                .onPaid = handOver});
}

void ArtHintItem::buyMore()
{
    openShopAt(commodityName);
}
