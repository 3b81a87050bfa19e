/*
 * Shows the mana and lets bought goods fly to the status bar. willAppear sets up the display and
 * starts listening, onEvent starts flights, and update moves them on and refreshes the mana. Only
 * one flight runs at a time; goods bought meanwhile wait in a queue, from which update takes the
 * next. Leaving the screen empties the queue and finishes the flight, so that nothing is left
 * half-way for the next visit.
 */
#include "screens/shop/LayoutShop.h"

#include "core/Config.h"
#include "core/JsonDocument.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "framework/ScalingFont.h"
#include "goods/CommodityManager.h"
#include "progression/tutorials/GlowTutorial.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/WidgetTree.h"
#include "ui/animation/Actions.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/PriceTag.h"

#include <algorithm>
#include <map>

namespace
{
const char* const discountsKey = "price_shop_discounts";
const char* const announcedKey = "price_shop_discounts_announced";
const char* const lightChanged = "pentagram_power_changed";

// Where a bought good goes, and how far it swings to the side on its way
struct Target
{
    std::string name;
    float sideways;
};
// The lights share one button as their goal. A good that isn't listed has no flight, and
// playPurchase returns false for it.
const std::map<std::string, Target> targets = {
    {"light1", {"pentagram_btn", 100}},
    {"light2", {"pentagram_btn", 100}},
    {"light3", {"pentagram_btn", 100}},
    {"dotted", {"dotted", 0}},
    {"gray", {"gray", 0}},
    {"disable_repetitions", {"disable_repetitions", 100}},
};

bool isLight(const std::string& good)
{
    return good.starts_with("light");
}

// The duration is in milliseconds, whereas the alpha and move effectors used below take seconds.
std::unique_ptr<EffectorWidgetScale> scale(Widget* widget, float to, double duration)
{
    auto effector = std::make_unique<EffectorWidgetScale>();
    effector->setTarget(widget);
    effector->to = to;
    effector->duration = duration;
    return effector;
}
}

void LayoutShop::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Layout::loadFromXml(basePath, element);
    addGlowTutorialTwoAHalf(*this);
}

void LayoutShop::willAppear()
{
    Layout::willAppear();
    manaTag = findChildOf<PriceTag>("mana_amount_tag");
    manaLabel = findChildOf<Label>("mana_amount_label");
    hasDiscounts = !config().getString(discountsKey).empty();
    hearWhileShown({"e_shop_discount", "event_inapp_buy", "event_shop_item_anim"});
    shownMana = 0;
    showMana();
    sendEvent("event_shop_open", this);
}

void LayoutShop::didDisappear()
{
    waitingGoods.clear();
    flights.finish();    // the next time the picture is back in its place
    if (!hasDiscounts)
        config().setBool(announcedKey, false);    // the next ones are news again
    Layout::didDisappear();
}

void LayoutShop::showMana()
{
    const Commodity* const mana = findCommodity("mana");
    // An amount of 0 equals shownMana from the start; asking for hasText has it written
    // nevertheless.
    if (!manaTag || !mana || (mana->getAmount() == shownMana && manaTag->hasText()))
        return;
    shownMana = mana->getAmount();
    manaTag->setText(false, groupDigits(shownMana));
}

void LayoutShop::layoutChildren()
{
    Layout::layoutChildren();
    if (!manaTag || !manaLabel)
        return;
    const ofRectangle& label = manaLabel->getRect();
    const ScalingFont* const font = manaLabel->getFont();
    const float gap = 5, width = font ? font->stringWidth(localizedText(manaLabel->getText()), true) : 0;
    // With a label at 100, 200 wide, and a text of 80, the text ends at 100 + 280 / 2 = 240 and
    // the tag starts at 245.
    manaTag->setPositionXY(label.x + (label.width + width) / 2 + gap, manaTag->getRect().y);    // it is centred
}

void LayoutShop::update(double elapsedMs)
{
    showMana();
    flights.update(elapsedMs);
    // Comes after the flights were moved on, so the next good can start in the same frame in which
    // the last one ended.
    playNextPurchase();
    Layout::update(elapsedMs);
}

// A purchase sets "inapp_made" unless it is "inapp_pentagram". If a good can't fly, the change of
// the light is sent at once, as no flight will send it at its end.
bool LayoutShop::onEvent(const Event& event)
{
    const auto* const good = event.data.as<std::string>();
    const auto* const purchase = event.data.as<JsonDocument>();
    if (event.name == "e_shop_discount")
        announceDiscounts();
    else if (event.name == "event_inapp_buy" && purchase && purchase->child("id").asString() != "inapp_pentagram")
        config().setBool("inapp_made", true);
    else if (event.name == "event_shop_item_anim" && good && !playPurchase(*good))
        sendEvent(lightChanged);
    return false;
}

void LayoutShop::announceDiscounts()
{
    hasDiscounts = true;
    // The flag is stored, so the message isn't repeated on later visits until didDisappear clears
    // it after a visit without discounts.
    if (config().getBool(announcedKey))
        return;
    config().setBool(announcedKey, true);
    showMessageBox(nullptr, 0, "SHOP_DISCOUNTS_ANNOUNCE_MSG", "DISMISS");
}

// A purchase

bool LayoutShop::playPurchase(const std::string& good)
{
    const auto target = targets.find(good);
    Widget* const item = findChild(good, true);
    auto* const icon = item ? item->findChildOf<JImage>("anim_icon") : nullptr;
    Widget* const bar = findChild("status_bar", true);
    Widget* const place = bar && target != targets.end() ? bar->findChild(target->second.name, true) : nullptr;
    if (!icon || !place)
        return false;
    // Checked after the widgets, so that only goods that can be shown get into the queue. For the
    // caller, waiting counts as played.
    if (!flights.isEmpty())
    {
        waitingGoods.push_back(good);
        return true;
    }

    // The icon moves in the coordinates of its own parent, so the position of the goal has to be
    // converted to them.
    fly(*icon, *place, convertPointToWidget(place->getPosition(), place->getParent(), icon->getParent()),
        target->second.sideways);
    // Added behind all that fly has put into the chain, so the light changes only after the good
    // has arrived.
    if (isLight(good))
        flights.addEffector(std::make_unique<ActionSendEvent>(lightChanged));

    if (Widget* const flash = bar->findChild("wah", true))
    {
        // For a light the flash is centred on the whole group around the button, for other goods
        // on the button alone.
        Widget* const lit = isLight(good) ? place->getParent() : place;
        const ofRectangle &size = lit->getRect(), &own = flash->getRect();
        const ofPoint middle = convertPointToWidget(size.getCenter(), lit->getParent(), flash->getParent());
        flash->setPositionXY(middle.x - own.width / 2, middle.y - own.height / 2);
    }
    return true;
}

void LayoutShop::playNextPurchase()
{
    if (waitingGoods.empty() || !flights.isEmpty())
        return;
    // A copy, since pop_front destroys the element. No flight is running here, so playPurchase
    // won't queue the good again.
    const std::string good = waitingGoods.front();
    waitingGoods.pop_front();
    playPurchase(good);
}

// There in half a second; then it comes back unseen.
void LayoutShop::fly(JImage& icon, const Widget& target, const ofPoint& end, float sideways)
{
    const ofPoint start = icon.getPosition();
    // A goal 40 wide and an icon 80 wide give 0.5; later 1 / 0.5 = 2 undoes it. The max keeps an
    // icon without width from causing a division by zero.
    const float factor = target.getBounds().width / std::max(icon.getBounds().width, 1.0f);
    // The group lets shrinking, fading and moving run together, while the chain plays its entries
    // one after the other.
    auto flight = std::make_unique<EffectorGroup>();
    flight->addEffector(scale(&icon, factor, 500));
    flight->addEffector(std::make_unique<EffectorWidgetAlpha>(&icon, 0, 0.5f, 1, 0.7f));
    // The middle point lies halfway in height and is shifted to the side of the goal: from y 300
    // to y 100 with 100 sideways, it is at y 200 and 100 to the right of the end. With 0 there is
    // no such swing.
    flight->addEffector(std::make_unique<ActionMoveSpline>(
        &icon, std::vector<ofPoint>{start, {end.x + sideways, (end.y + start.y) / 2, 0}, end}, 500));
    flights.addEffector(std::move(flight));

    // Fades out before the icon is enlarged and moved back, as the way back would be seen
    // otherwise.
    flights.addEffector(std::make_unique<EffectorWidgetAlpha>(&icon, 0, 0.1f, 0.7f, 0));
    flights.addEffector(scale(&icon, 1 / factor, 250));
    flights.addEffector(EffectorWidgetMove::createMoveTo(&icon, start, 0, 0.25f));
    flights.addEffector(std::make_unique<ActionSendEvent>("play_wah_anim"));
}
