/*
 * Starts timed offers, remembers them per player and answers the shop's questions about them.
 * Events and the timer lead through startOffer or checkLowManaOffer to begin, which records the
 * times and saves them; in the super offer mode startSuperOffer does so instead. The two modes
 * exclude each other and use the keys of runningOffers differently: the main mode stores the
 * preset's name, the super offers the product's name. An offer that is due for a box waits in news
 * until the timer finds the player free.
 */
#include "shop/offers/AutoOffers.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/Paths.h"
#include "core/SchedulerTime.h"
#include "core/Xml.h"
#include "game/ReactionMessage.h"
#include "game/data/LogicEpisode.h"
#include "game/state/Game.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityManager.h"
#include "shop/offers/AutoAction.h"
#include "shop/offers/MessageBoxMinP.h"
#include "shop/offers/MessageBoxX2.h"
#include "shop/purchases/InAppManager.h"
#include "shop/widgets/InappTimer.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

#include <algorithm>
#include <utility>

namespace
{
const std::string lowManaOffer = "auto_offer_lt_100_mp", lowManaProduct = "inapp4";
const std::string shopScreen = "ShopMoney";
constexpr uint32_t lowMana = 100, highMana = 2500;

int64_t now()
{
    return currentTime();
}

Layout* findShop()
{
    return getCurrentLayoutName() == shopScreen ? getCurrentLayout() : nullptr;
}

bool mayDoubleMana()
{
    return config().getBool("inapp_mulx2_bonuses_enabled") && Device::instance()->hasInAppSupport();
}

void fitOffers(Layout& shop)
{
    if (Widget* const list = shop.findChild("scroll_field_left"))
        list->fitToChildren(false);
}
}

AutoOffers::AutoOffers()
{
    addToReloadList(this);
    loadPresets();
    reload();
    getScheduler()->schedule(this, 5, -1);
    for (const char* event :
         {"event_artifact_creation", "event_step_next_episode", "event_game_complete", "event_inapp_buy"})
        EventDispatcher::instance().subscribe(event, this);
}

AutoOffers::~AutoOffers() = default;

bool AutoOffers::OfferTimes::isRunning() const
{
    return start <= now() && now() <= end;
}

void AutoOffers::reload()
{
    // The loaded offers may include some that have ended since, so the shop has to be gone through
    // again.
    shopPassIdle = false;
    load();
    refreshFlags();
}

void AutoOffers::refreshFlags()
{
    mainMode = config().getBool("auto_offers_enabled");
    // Both flags can be off, but they are never on together. They depend on settings and on the
    // starter kit, hence the refresh before events, timer calls and requests from outside.
    superOfferMode = !mainMode && config().getBool("auto_offers_minPrior_enabled") && !isStarterKitAvailable();
}

const AutoOffers::OfferPreset& AutoOffers::getPreset(const std::string& name) const
{
    // Stands in for unknown names. Its period of 0 makes begin refuse it, so callers needn't test
    // for a missing preset. It is static because a reference to it is returned.
    static const OfferPreset none;
    const auto preset = presets.find(name);
    return preset == presets.end() ? none : preset->second;
}

// Starting one

bool AutoOffers::isAllowed(const OfferPreset& preset) const
{
    if (preset.kind == Discount)
        return config().getBool("auto_shop_discount_bonuses_enabled");
    // Discounts and doubled mana each have a switch of their own; the other kinds pass.
    return preset.kind != InAppManaX2 || mayDoubleMana();
}

bool AutoOffers::hasDoubledProduct(const std::string& inAppName) const
{
    // The doubled variant has its own setting under the name with the suffix. Outside the main
    // mode addX2Suffix returns the name unchanged, so the plain setting is tested.
    return !config().getString(addX2Suffix(inAppName)).empty();
}

bool AutoOffers::begin(const std::string& key, const OfferPreset& preset, bool isNews)
{
    // Ended offers stay in the map, so the mere presence of a key blocks a second run. With repeat
    // set, a further call starts the time again, even while the offer still runs.
    if (preset.period == 0 || (runningOffers.contains(key) && !preset.repeat))
        return false;
    // With a period of 3600, an offer begun at 1000 gets the times 1000 and 4600.
    runningOffers[key] = {now(), now() + preset.period};
    // There is room for one key only: a later offer takes the place of one not yet told.
    if (isNews)
        news = key;
    save();
    return true;
}

bool AutoOffers::startOffer(const std::string& name, bool showBox)
{
    const OfferPreset& preset = getPreset(name);
    const bool isPossible = isAllowed(preset) && (preset.kind != InAppManaX2 || hasDoubledProduct(preset.inAppInfoId));
    // Only doubled mana becomes news here, the kind for which showOfferBox has a box in the main
    // mode.
    if (!isPossible || !begin(name, preset, showBox && preset.kind == InAppManaX2))
        return false;

    InAppManager* const purchases = getInApps();
    // Comes after begin, so that whatever the reload asks of this class already finds the offer
    // running.
    if (purchases && (preset.kind == InAppDiscountX2 || preset.kind == InAppManaX2))
        purchases->reload();
    return true;
}

void AutoOffers::checkLowManaOffer()
{
    const OfferPreset& preset = getPreset(lowManaOffer);
    if (!isAllowed(preset) || !begin(lowManaOffer, preset, true))
        return;
    // These four start only along with the main offer and without a box of their own. Each still
    // has to pass the tests of startOffer, and a refusal of one doesn't stop the rest.
    for (const char* other : {"3", "4", "5", "6"})
        startOffer(lowManaOffer + other, false);
}

bool AutoOffers::isRunning(const std::string& key) const
{
    const auto offer = runningOffers.find(key);
    return offer != runningOffers.end() && offer->second.isRunning();
}

bool AutoOffers::reshowLowManaOffer()
{
    refreshFlags();
    if (!(mainMode || superOfferMode) || !isRunning(lowManaOffer))
        return false;
    showOfferBox(lowManaOffer);
    return true;
}

void AutoOffers::showOfferBox(const std::string& name)
{
    // Done before the checks below, so the offer counts as told even if no box comes up.
    if (!std::exchange(news, "").empty())
        save();    // it isn't told again at the next start
    if (!Device::instance()->hasInAppSupport() || (mainMode && hasUnlimitedMana()))
        return;    // all of them offer mana for money
    const OfferPreset& preset = getPreset(name);
    if (mainMode && (name == lowManaOffer || preset.kind == InAppManaX2))
    {
        // The low mana offer shows a fixed product, whatever its preset names; the others show the
        // one from their preset.
        const std::string& product = name == lowManaOffer ? lowManaProduct : preset.inAppInfoId;
        show(std::make_unique<MessageBoxX2>("message_box/message_box_inapp_bonus2.xml", product));
    }
    else if (superOfferMode && preset.period != 0)
        show(std::make_unique<MessageBoxMinP>("message_box/message_box_supersale.xml", name, preset.inAppInfoId));
}

void AutoOffers::show(std::unique_ptr<JMessageBox> newBox)
{
    // The box shown until now moves to formerBox and stays alive there; the one held there before
    // is destroyed. At most two exist at a time.
    formerBox = std::exchange(box, std::move(newBox));
    fillMessageBox(box.get(), nullptr, 0, "", "", "");
}

// What the player does

bool AutoOffers::onEvent(const Event& event)
{
    refreshFlags();
    if (superOfferMode && event.name == "event_inapp_buy")
    {
        // The purchase arrives as JSON with the store's id, which endBoughtOffer has to translate
        // into a product name.
        if (const auto* purchase = event.data.as<JsonDocument>())
            endBoughtOffer(purchase->child("id").asString());
    }
    if (!mainMode)
        return false;

    if (event.name == "event_artifact_creation")
    {
        const std::string first = "auto_offer_create_i_artifact";
        // The first artifact is recognised by its offer not being in the map yet. Once that has
        // been made, even if it has ended, later artifacts ask for the other offer.
        startOffer(runningOffers.contains(first) ? "auto_offer_create_gt_i_artifact" : first, true);
    }
    else if (event.name == "event_step_next_episode")
        startOffer("auto_offer_episode_unlock", true);
    else if (event.name == "event_game_complete")
    {
        const Game* const game = event.data.as<Game>();
        if (game && game->isQuest())
            startOffer("auto_offer_quest_completed", true);
    }
    return false;
}

void AutoOffers::onTimer(double)
{
    refreshFlags();
    if (mainMode)
    {
        // While the player is busy, nothing is started or shown. No chance is lost, because the
        // conditions below are tested again on the next call.
        if (!isPlayerFree() || isReactionShown())
            return;
        const int openedElements = gameFlow()->getMainGameProgress().mainGame;
        // True on every call once the number is reached; begin is what keeps an offer without
        // repeat from starting again. From 50 on, both offers are tried.
        if (openedElements >= 32)
            startOffer("auto_offer_gt_32_elements", true);
        if (openedElements >= 50)
            startOffer("auto_offer_gt_50_elements", true);

        const Commodity* const mana = findCommodity("mana");
        if (mana && mana->getAmount() <= lowMana)
            checkLowManaOffer();
        if (mana && mana->getAmount() >= highMana)
            startOffer("auto_offer_gt_2500_mp", true);
        // A copy is needed: showOfferBox takes its argument by reference and empties news first,
        // which would leave it with an empty name. An offer that ended before it could be told
        // gets no box.
        if (const std::string name = news; isRunning(name))
            showOfferBox(name);
    }
    else if (Layout* const shop = superOfferMode && !shopPassIdle ? findShop() : nullptr)
        hideEndedOffers(*shop);
}

// Super offers

bool AutoOffers::startSuperOffer(const std::string& inAppName)
{
    const OfferPreset& preset = getPreset(inAppName);
    // The argument names the preset, but the offer is stored under the product that the preset
    // sells. That is the key by which the shop's tiles, getOfferEndTime and endBoughtOffer find
    // it.
    if (!superOfferMode || !begin(preset.inAppInfoId, preset))
        return false;
    showOfferBox(inAppName);
    return true;
}

bool AutoOffers::tryShowSuperOffer(const std::string& inAppName)
{
    refreshFlags();
    if (!startSuperOffer(inAppName))
        return false;
    // The tile is looked up by the name of the product on offer, not of the one the player was
    // about to buy.
    if (Layout* const shop = findShop())
        showInShop(*shop, getPreset(inAppName).inAppInfoId);
    return true;
}

void AutoOffers::showInShop(Layout& shop, const std::string& inAppName)
{
    Widget* const tile = shop.findChild(inAppName, true);
    if (!tile)
        return;
    // A new offer will have to be hidden some day, so the timer must look at the shop again.
    shopPassIdle = false;
    tile->setVisible(true);
    if (auto* const timer = tile->findChildOf<InappTimer>("timer"))
        timer->setEndTime(getOfferEndTime(inAppName));
    fitOffers(shop);
    sendEvent("e_update_inapp_widget", this);
}

void AutoOffers::hideEndedOffers(Layout& shop)
{
    bool hasHidden = false;
    // Assumed until a running offer proves otherwise. Once a pass meets none, onTimer skips the
    // shop until showInShop or reload clears the flag.
    shopPassIdle = true;
    for (const auto& [inAppName, offer] : runningOffers)
    {
        // In this mode the keys are names of products, which the tiles bear too. An offer without
        // a tile is passed over.
        Widget* const tile = shop.findChild(inAppName, true);
        if (offer.isRunning())
            shopPassIdle = false;
        else if (tile && tile->isVisible())
        {
            tile->setVisible(false);
            hasHidden = true;
        }
    }
    if (hasHidden)
        fitOffers(shop);
}

void AutoOffers::endBoughtOffer(const std::string& storeId)
{
    const InAppManager* const purchases = getInApps();
    const InAppProduct* const sold = purchases ? purchases->findStoreProduct(storeId) : nullptr;
    const InAppProduct* const product = sold ? purchases->findProduct(sold->inAppName) : nullptr;
    const auto offer = product ? runningOffers.find(product->inAppName) : runningOffers.end();
    if (offer == runningOffers.end() || now() >= offer->second.end)
        return;
    // The end is moved up instead of erasing the entry, because the entry is what stops begin from
    // making the offer again.
    offer->second.end = now();
    save();
}

// What the shop asks

int64_t AutoOffers::getTimeLeft() const
{
    const bool isDoubling = mayDoubleMana();
    const auto counts = [&](const std::string& key)
    {
        if (mainMode)
        {
            const OfferPreset& preset = getPreset(key);
            // Here the key is the name of a preset; only doubled mana that really has a doubled
            // product counts.
            return isDoubling && preset.kind == InAppManaX2 && hasDoubledProduct(preset.inAppInfoId);
        }
        // Here the key is a product, so the preset has to be searched by what it sells. Super
        // offers are the presets without a known bonus type, whose kind is None.
        const auto sells = [&key](const auto& preset) { return preset.second.inAppInfoId == key; };
        const auto preset = std::ranges::find_if(presets, sells);
        return superOfferMode && preset != presets.end() && preset->second.period != 0 && preset->second.kind == None;
    };

    int64_t left = 0;
    for (const auto& [key, offer] : runningOffers)
    {
        // The 0 at the start means that nothing was found yet, so the first offer is taken as it
        // is and later ones only if they end sooner: 900 and then 300 seconds give 300.
        if (offer.isRunning() && counts(key))
            left = left == 0 ? offer.end - now() : std::min(left, offer.end - now());
    }
    return left;
}

int AutoOffers::getOfferKind(const std::string& inAppName) const
{
    const auto doubles = [&](const auto& entry)
    {
        const OfferPreset& preset = getPreset(entry.first);
        return entry.second.isRunning() && preset.kind == InAppManaX2 && preset.inAppInfoId == inAppName;
    };
    const bool isDoubled = (mainMode || superOfferMode) && std::ranges::any_of(runningOffers, doubles);
    // A running offer isn't enough; the settings must also hold a doubled variant of the product.
    return isDoubled && hasDoubledProduct(inAppName) ? InAppManaX2 : None;
}

int64_t AutoOffers::getOfferEndTime(const std::string& inAppName) const
{
    const auto offer = runningOffers.find(inAppName);
    // An offer that has ended still returns its end, which then lies in the past, so callers have
    // to compare it with the clock.
    return superOfferMode && offer != runningOffers.end() ? offer->second.end : 0;
}

int AutoOffers::getDiscount(const Commodity* commodity) const
{
    int discount = 0;
    if (!mainMode || !commodity)
        return discount;
    for (const auto& [name, offer] : runningOffers)
    {
        if (!offer.isRunning() || getPreset(name).kind != Discount)
            continue;
        // The pack bears the name of the offer and holds its discounts as negative amounts.
        // Discounts don't add up, the deepest wins: -20 and -50 give -50. Starting from 0 keeps a
        // positive amount from raising a price.
        if (const BonusPack* const pack = findBonusPack(name))
            discount = std::min(discount, pack->getAmount(commodity->info.name));
    }
    return discount;
}

std::string AutoOffers::addX2Prefix(const std::string& name) const
{
    return mainMode && config().getBool("inapp_mulx2_bonuses_enabled") ? "x2_" + name : name;
}

std::string AutoOffers::addX2Suffix(const std::string& name) const
{
    return mainMode && config().getBool("inapp_mulx2_bonuses_enabled") ? name + "_x2" : name;
}

uint32_t reducePrice(uint32_t price, int discount)
{
    // Reckoned in double, as price times a negative int would turn into a huge unsigned number.
    // 250 at -30 gives 175, and 99 at -50 gives 49 because the fraction is cut off. The limit of
    // -100 keeps the price from falling below 0.
    return static_cast<uint32_t>(price + static_cast<double>(price) * std::max(discount, -100) / 100);
}

bool AutoOffers::isAnyOfferRunning() const
{
    return getTimeLeft() > 0 || getOfferTimeLeft() > 0;
}

// Files

void AutoOffers::loadPresets()
{
    static const std::map<std::string, Kind> kinds = {
        {"discount", Discount}, {"inapp_discount_x2", InAppDiscountX2}, {"inapp_mana_x2", InAppManaX2}};
    presets.clear();
    TiXmlDocument document;
    if (!loadXmlDocument(document, getDataPath("data/auto_offers_presets.xml")))
        return;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Offer"))
    {
        const auto kind = kinds.find(getXmlAttribute(entry, "bonus_type"));
        // An unknown or absent bonus type becomes None, the kind that getTimeLeft expects of super
        // offers. If an id occurs twice, the later entry wins.
        presets[getXmlAttribute(entry, "id")] = {
            getXmlAttributeInt(entry, "period"), getXmlAttributeInt(entry, "repeat") != 0,
            getXmlAttribute(entry, "inapp_info_id"), kind == kinds.end() ? None : kind->second};
    }
}

void AutoOffers::load()
{
    // Emptied before reading, so that a player without a file doesn't take over the offers or the
    // news of the one before.
    runningOffers.clear();
    news.clear();
    path = getSavePath("auto_offers.xml");
    TiXmlDocument document;
    if (!loadSavedXml(document, path, "AutoOffers"))
        return;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Offer"))
    {
        const std::string key = getXmlAttribute(entry, "id");
        runningOffers[key] = {getXmlAttributeInt(entry, "timeStart"), getXmlAttributeInt(entry, "timeEnd")};
        if (getXmlAttributeBool(entry, "news"))
            news = key;
    }
}

void AutoOffers::save()
{
    TiXmlElement root("AutoOffers");
    // Ended offers are written too; without them, those meant to come once would start again after
    // the next load.
    for (const auto& [key, offer] : runningOffers)
    {
        TiXmlElement* const entry = addXmlElement(&root, "Offer");
        entry->SetAttribute("id", key);
        entry->SetAttribute("timeStart", static_cast<int>(offer.start));
        entry->SetAttribute("timeEnd", static_cast<int>(offer.end));
        if (key == news)
            entry->SetAttribute("news", 1);
    }
    saveXml(path, root);
}
