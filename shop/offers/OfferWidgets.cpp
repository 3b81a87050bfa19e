#include "shop/offers/OfferWidgets.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/FormatTime.h"
#include "core/Xml.h"
#include "shop/purchases/InAppManager.h"
#include "ui/widgets/Label.h"

namespace
{
const char* const bought = "event_inapp_buy";
const char* const starterKit = "inappStarterKit";
const char* const noAds = "inappNoAds";

void stackAgain(Widget* sender)
{
    sendEvent("event_scrollview_content_changed", sender);
}
}

bool setStarterKitBought()
{
    config().setBool("social_net_starter_kit_bought", true);
    config().setBool("inapp_made", true);
    return true;
}

bool isNoAdsOfferAvailable()
{
    return !config().getString(noAds).empty() && !config().getBool("ad_inapp_bought");
}

void OfferControl::willAppear()
{
    Widget::willAppear();
    refresh();
    hearWhileShown({bought, "no_ads_bought"});
}

bool OfferControl::onEvent(const Event&)
{
    refresh();
    return false;
}

void StarterKitControl::refresh()
{
    Widget* const kit = findChild(starterKit, true);
    if (!kit)
        return;
    const bool isOnSale = isStarterKitAvailable();
    for (Widget* const child : getChildren())
        if (child != kit)
            child->setConditionVisible(!isOnSale);
    kit->setVisible(isOnSale);
    stackAgain(this);
}

void StarterKitTimer::willAppear()
{
    Widget::willAppear();
    time = findChildOf<Label>("time");
    shownLeft = -1;
    update(0);
}

void StarterKitTimer::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    const int64_t left = int64_t(config().getInt("social_net_starter_kit_timeout")) +
                         config().getInt("notify_first_run_time") - systemSeconds();
    const bool isOnSale = left >= 0 && !config().getBool("social_net_starter_kit_bought");
    for (Widget* const part : getChildren())
        part->setVisible(isOnSale);
    if (!time || left == shownLeft)
        return;
    time->setText(false, formatTime(left, time->getTextColor()));
    shownLeft = left;
}

void NoAdsInappControl::refresh()
{
    Widget* const offer = findChild(noAds, true);
    if (!offer)
        return;
    offer->setVisible(isNoAdsOfferAvailable());
    setVisible(isNoAdsOfferAvailable());
    stackAgain(this);
}

// Rows

WidgetArrange::WidgetArrange(const std::string& name) : Widget(name)
{
    EventDispatcher::instance().subscribe(bought, this);
}

void WidgetArrange::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    containerName = getXmlAttribute(element, "container");
    spring = pointFromString(getXmlAttribute(element, "spring"));
}

void WidgetArrange::willAppear()
{
    Widget::willAppear();
    arrange();
}

bool WidgetArrange::onEvent(const Event&)
{
    arrange();
    return false;
}

void WidgetArrange::arrange()
{
    Widget* const container = getParent() ? getParent()->findChild(containerName, true) : nullptr;
    if (!container)
        return;
    const float room = container->getRect().width;
    float x = 0, y = 0;
    for (Widget* const item : container->getChildren())
    {
        updateActionMarker(*item);
        item->fitToChildren(true);
        const ofRectangle size = item->getRect();
        if (x + size.width > room)
        {
            x = 0;
            y += spring.y + size.height;
        }
        item->setPositionXY(x, y);
        x += spring.x + size.width;
    }
    container->fitToChildren(false);
}

void WidgetArrange::updateActionMarker(Widget& item)
{
    const InAppManager* const products = getInApps();
    if (!products)
        return;
    Widget* shown = &item;
    std::string name = item.getName();
    if (name == starterKit && !isStarterKitAvailable())    // the smallest pack stands in its place
        if (const InAppProduct* const smallest = products->findStoreProduct("mana200"))
        {
            name = smallest->inAppName;
            shown = item.findChild(name);
        }
    const InAppProduct* const product = products->findProduct(name);
    const bool isMarked = product && product->getBonus().pack;
    if (!shown)
        return;
    for (const auto& [marker, visible] : {std::pair{"is_action", isMarked}, {"default", !isMarked}})
        if (Widget* const child = shown->findChild(marker))
            child->setVisible(visible);
}
