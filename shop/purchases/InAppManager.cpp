/*
 * Offers the store's products and sees each paid one through to its goods. A purchase is a record
 * that goes from Bought to Delivered and, if it can be used up, on to Confirming and Finished. The
 * store's callbacks only record and save it and set mustProcess; the next update() delivers. What
 * can't be given yet stays Bought and is tried again by a timer. Records are kept by receipt,
 * which is how a repeated report is told from a new purchase.
 */
#include "shop/purchases/InAppManager.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "core/Log.h"
#include "core/SaveQueue.h"
#include "core/SchedulerTime.h"
#include "core/Xml.h"
#include "shop/offers/AutoAction.h"
#include "shop/offers/AutoOffers.h"
#include "shop/purchases/DeliveryNotes.h"
#include "shop/purchases/FormerReceipts.h"
#include "ui/Screens.h"
#include "ui/dialogs/WaitScreen.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr float retrySeconds = 10;
const std::string fortumo = "fortumo";    // paid by phone: "fortumo_250" brings that much mana

std::string makePurchaseKey(const std::string& receipt, const std::string& storeId)
{
    // A purchase without a receipt goes by its product: "mana200" becomes "_mana200".
    return receipt.empty() ? "_" + storeId : receipt;
}

template <class Products, class Field> auto findBy(const Products& products, Field field, const std::string& text)
{
    const auto found = std::ranges::find(products, text, field);
    // An empty text matches nothing, even if an entry's field is empty. The pointer leads into the
    // given vector, so it is void once requestProducts() clears the lists.
    return text.empty() || found == products.end() ? nullptr : &*found;
}

void tellFailure(const std::string& error)
{
    // The player knows of both already, so neither gets a message box.
    if (error == "inapp_user_cancelled" || error == "inapp_pending")
        return;
    const Localization* texts = Localization::instance();
    // The error doubles as the key of a text; one without a text falls back on the general
    // message.
    const bool hasText = texts && !error.empty() && !texts->getString(error, true).empty();
    showMessageBox(nullptr, 0, hasText ? error : "SHOP_INAPP_ERROR", "DISMISS");
}

void setWaiting(bool waiting)
{
    WaitScreen* const screen = getWaitScreen();
    if (screen && waiting)
        screen->show();
    else if (screen)
        screen->hide();
}
}

InAppManager::InAppManager(const std::string& path) : path(path)
{
    // The own file comes first, as save() replaces it with the whole map, and as the record loaded
    // first wins over a later one with the same key.
    load(path);
    takeOverFromPlayers(
        path, [this](const std::string& file) { load(file); }, [this] { save(); });
    addToReloadList(this);
    using std::placeholders::_1, std::placeholders::_2, std::placeholders::_3, std::placeholders::_4;
    Device& store = *Device::instance();
    // Set before reload() gets the store going. XReceiveMng also holds approved receipts back
    // while there is no purchaseFinishedCallback.
    store.purchaseResultCallback = std::bind(&InAppManager::onPurchaseResult, this, _1, _2, _3, _4);
    store.purchaseFinishedCallback = std::bind(&InAppManager::onConsumeResult, this, _1, _2, _3, _4);
    reload();
}

InAppManager::~InAppManager()
{
    // Both callbacks hold this object's address, so they must not outlive it. The device may be
    // gone first.
    if (Device* const store = Device::instance())
        store->purchaseResultCallback = store->purchaseFinishedCallback = nullptr;
}

// Products

void InAppManager::reload()
{
    createHandlers();
    requestProducts();
    // Purchases that had no handler before may have one now.
    mustProcess = true;
}

void InAppManager::createHandlers()
{
    handlers.clear();
    std::map<std::string, std::string> settings;
    config().getValuesWithPrefix("inapp", settings);
    for (const auto& [name, text] : settings)
    {
        const std::string storeId = JsonDocument(text).child("id").asString();
        // Found by store id, but made with the setting's name, under which the handler reads the
        // product's description each time. If two settings share an id, the one with the later
        // name wins.
        if (!storeId.empty())
            handlers[storeId] = std::make_unique<InAppHandlerBonusPack>(name);
    }
}

InAppHandler* InAppManager::findHandler(const std::string& storeId) const
{
    auto handler = handlers.find(storeId);
    // "fortumo_250" has no setting of its own as a rule, so the common "fortumo" one serves all
    // amounts. An exact match still goes first.
    if (handler == handlers.end() && storeId.starts_with(fortumo))
        handler = handlers.find(fortumo);
    return handler == handlers.end() ? nullptr : handler->second.get();
}

void InAppManager::requestProducts()
{
    storeProducts.clear();
    products.clear();
    // Stands in until the prices have arrived.
    cheapestManaProduct = "mana200";
    if (!Device::instance()->hasInApp())
        return;

    std::map<std::string, std::string> settings;
    config().getValuesWithPrefix("inapp", settings);
    for (const auto& [name, text] : settings)
    {
        const JsonDocument product(text);
        const std::string storeId = product.child("id").asString();
        if (storeId.empty())
            continue;
        storeProducts.push_back({storeId, "", ""});
        products.push_back({product.child("what").asString(), name, storeId});
    }
    // Has to come after both lists are filled: when the catalogue is there already,
    // Xsollo::retrieveItems() answers before it returns.
    Device::instance()->requestProducts(storeProducts, [this] { onProductsReceived(); });
}

void InAppManager::onProductsReceived()
{
    // An empty list here means that the request failed; it is made again after 10 seconds.
    if (Device::instance()->isProductListEmpty())
        return tryAgainSoon();

    std::string cheapest;
    for (const StoreProduct& product : storeProducts)
    {
        const std::string& id = product.storeId;
        // "mana200" counts, while an id with "mana_" in it, such as "mana_unlimited", doesn't.
        const bool isMana = id.find("mana") != std::string::npos && id.find("mana_") == std::string::npos;
        if (isMana && !product.price.empty() && (cheapest.empty() || (id < cheapest && id.size() <= cheapest.size())))
            cheapest = id;
    }
    // This becomes empty, and the default is lost, when no mana product has a price.
    cheapestManaProduct = cheapest;
    sendEvent("e_update_inapp_widget", this);
}

void InAppManager::tryAgainSoon()
{
    getScheduler()->schedule(this, retrySeconds, 1);
}

void InAppManager::onTimer(double)
{
    // The timer serves two purposes: the products are requested again only while there are none,
    // but undelivered purchases get another try each time.
    if (Device::instance()->hasInApp() && Device::instance()->isProductListEmpty())
        requestProducts();
    mustProcess = true;
}

const StoreProduct* InAppManager::getProduct(const std::string& storeId) const
{
    return findBy(storeProducts, &StoreProduct::storeId, storeId);
}

const InAppProduct* InAppManager::findStoreProduct(const std::string& storeId) const
{
    return findBy(products, &InAppProduct::storeId, storeId);
}

const InAppProduct* InAppManager::findProduct(const std::string& inAppName) const
{
    // While the offer runs, "inapp1" is first looked up as "inapp1_x2"; if no such product is
    // sold, the plain one is taken.
    const InAppProduct* const product = findBy(products, &InAppProduct::inAppName, mapProductId(inAppName));
    return product ? product : findBy(products, &InAppProduct::inAppName, inAppName);
}

std::string InAppManager::mapProductId(const std::string& inAppName) const
{
    const bool isDoubled = config().getBool("inapp_mulx2_bonuses_enabled") &&
                           getAutoOffers()->getOfferKind(inAppName) == AutoOffers::InAppManaX2;
    return isDoubled ? inAppName + "_x2" : inAppName;
}

bool InAppManager::isConsumable(const std::string& storeId) const
{
    const InAppHandler* const handler = findHandler(storeId);
    return handler && handler->isConsumable();
}

// Buying

bool InAppManager::buyProduct(const std::string& storeId)
{
    const InAppProduct* const asked = findStoreProduct(storeId);
    // The id leads to the setting's name and from there perhaps to the doubled product, whose
    // store id is then bought instead. An id that isn't listed goes to the store unchanged.
    const InAppProduct* const product = asked ? findProduct(asked->inAppName) : nullptr;
    // True here means that the super offer is on the screen; nothing has been ordered yet.
    if (product && getAutoOffers()->tryShowSuperOffer(product->inAppName))
        return true;

    const std::string id = product ? product->storeId : storeId;
    setWaiting(true);
    config().setInt("inapp_pressed", static_cast<uint32_t>(systemSeconds()));
    pending.insert(id);    // first, as the store may answer at once
    const auto answer = Device::instance()->purchaseResultCallback;
    // The wait screen stays up after true, until onPurchaseResult() takes it down.
    if (Device::instance()->buyProduct(id, answer))
        return true;

    if (pending.erase(id) != 0)    // or else the player has been told already
        tellFailure("");
    setWaiting(false);
    return false;
}

void InAppManager::onPurchaseResult(const std::string& storeId, const std::string& receipt, bool success,
                                    const std::string& error)
{
    if (storeId.empty())
        return ofLog(OF_WARNING, "%s: paid, but the store doesn't say for what", receipt);

    setWaiting(false);
    // The id comes back with the amount, as "fortumo_250", but the purchase was started as
    // "fortumo".
    endPending(storeId.starts_with(fortumo) ? fortumo : storeId);
    if (success)
        purchaseSucceeded(receipt, storeId);
    else if (error != "already_owned")
        tellFailure(error);
    else if (isConsumable(storeId))
        Device::instance()->addPendingPurchase(storeId, "", nullptr);
}

void InAppManager::endPending(const std::string& storeId)
{
    AutoAction* const actions = getAutoAction();
    // The action hears only of purchases started in this session, and once for each: a late or
    // repeated answer finds nothing to erase.
    if (pending.erase(storeId) != 0 && actions)
        actions->onPurchaseEnded(storeId);
}

void InAppManager::purchaseSucceeded(const std::string& receipt, const std::string& storeId)
{
    const std::string key = makePurchaseKey(receipt, storeId);
    const auto known = purchases.find(key);
    // The same receipt for the same product is a repeated report, not a second purchase, so it
    // must not reset the status to Bought and bring the goods again.
    if (known != purchases.end() && known->second.name == storeId)
    {
        // A record that is still Bought needs nothing here, as processPurchases() will finish it
        // after the delivery.
        if (known->second.status >= Delivered)    // the store hasn't heard of it yet
            Device::instance()->finishPurchase(storeId, receipt);
        return;
    }

    purchases[key] = {storeId, receipt, Bought};
    // Saved before any goods are given, so that a crash from here on can't lose what was paid. The
    // delivery itself waits for update() and doesn't run inside the store's callback.
    save();
    mustProcess = true;

    JsonDocument news;
    news.getOrCreateChild("id", JsonString).setString(storeId);
    news.getOrCreateChild("ticket", JsonString).setString(receipt);
    sendEvent("event_inapp_buy", nullptr, &news);
}

void InAppManager::onPurchasesRestored(const std::vector<RestoredPurchase>& restored)
{
    for (const auto& [storeId, receipt] : restored)
    {
        // try_emplace() leaves a known purchase with the status it has, so restoring doesn't
        // deliver again what was given; only new ones start as Bought.
        const auto [purchase, isNew] =
            purchases.try_emplace(makePurchaseKey(receipt, storeId), PurchaseRecord{storeId, receipt, Bought});
        mustProcess = mustProcess || isNew;
    }
    if (mustProcess)
        save();
}

// Delivering

void InAppManager::update(double)
{
    // Cleared before the work starts, so a purchase reported during the delivery sets it anew and
    // gets its turn in the next update().
    if (std::exchange(mustProcess, false))
        processPurchases();
}

void InAppManager::processPurchases()
{
    bool hasChanged = false;
    // A callback may add a purchase while this runs; a std::map keeps the reference to the current
    // record valid through that.
    for (auto& [key, record] : purchases)
    {
        const int former = record.status;
        // One failure doesn't hold up the others. It leaves the record at Bought for the next try,
        // 10 seconds later.
        if (record.status == Bought && !deliverPurchase(key, record))
            tryAgainSoon();
        // Reached in the same pass by what was just delivered, and also by records loaded as
        // Delivered from the file.
        if (record.status == Delivered)
            consumePurchase(record);
        hasChanged = hasChanged || record.status != former;
    }
    if (hasChanged)
        save();
}

// The goods and a note that they were given are one save: after a crash either both are there or none. Only once no
// single damaged file can take them away, the store may forget about the purchase.
bool InAppManager::deliverPurchase(const std::string& key, PurchaseRecord& record)
{
    // The note outranks the record: if the program ended after the goods were saved but before the
    // status was, the record still says Bought, and the goods are not given twice.
    if (!hasDeliveryNote(key))
    {
        InAppHandler* const handler = findHandler(record.name);
        if (!handler || !handler->apply(record.name, record.receipt))
        {
            // Tries repeat every 10 seconds, so a record is logged only the first time.
            if (!std::exchange(record.isMissed, true))
                ofLog(OF_WARNING, "%s is paid (%s), but can't be given yet", record.name, record.receipt);
            return false;
        }
        addDeliveryNote(key);
        config().save();
    }
    // On failure the record stays Bought though the goods are given. The next try finds the note,
    // skips the handler and only repeats this step.
    if (!keepDeliveryNote(key))
        return false;
    record.status = Delivered;
    Device::instance()->finishPurchase(record.name, record.receipt);
    return true;
}

void InAppManager::consumePurchase(PurchaseRecord& record)
{
    const InAppHandler* const handler = findHandler(record.name);
    // Such a record stays Delivered for good. A product without a handler is used up like a
    // consumable one.
    if (handler && !handler->isConsumable())
        return;    // it stays the player's
    // Set before the call, because the answer may come at once: inAppConsumed() would make it
    // Finished, and a later assignment would undo that. It also keeps further passes from asking
    // again in this session; as save() writes Delivered, the next start does.
    record.status = Confirming;
    Device::instance()->addPendingPurchase(record.name, record.receipt, Device::instance()->purchaseFinishedCallback);
}

void InAppManager::onConsumeResult(const std::string& storeId, const std::string& receipt, bool success,
                                   const std::string& error)
{
    endPending(storeId);
    if (success)
        inAppConsumed(receipt, storeId);
    else
        tellFailure(error);
}

void InAppManager::inAppConsumed(const std::string& receipt, const std::string& storeId)
{
    const auto purchase = purchases.find(makePurchaseKey(receipt, storeId));
    if (purchase == purchases.end())
        return ofLog(OF_ERROR, "%s shouldn't be called for unexpected purchases (\"%s\")",
                     "InAppManager::inAppConsumed", storeId);
    // The record isn't removed, in memory or in the file, so that a later report of the same
    // receipt is still recognised.
    purchase->second.status = Finished;
    save();
}

// The file

void InAppManager::load(const std::string& file)
{
    TiXmlDocument document;
    if (!loadSavedXml(document, file, "Purchases"))
        return;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Purchase"))
    {
        PurchaseRecord record{getXmlAttribute(entry, "name"), getXmlAttribute(entry, "receipt"),
                              getXmlAttributeInt(entry, "status")};
        // A status out of range is neither Bought nor Delivered afterwards, so processPurchases()
        // leaves the record alone, but it is kept.
        if (record.status < Unrecognised || record.status > Finished)
            record.status = Unrecognised;
        // Runs for the own file and then for each player's; a key that is there already keeps its
        // first record.
        if (!record.name.empty())
            purchases.try_emplace(makePurchaseKey(record.receipt, record.name), record);
    }
}

void InAppManager::save()
{
    TiXmlElement root("Purchases");
    for (const auto& [key, record] : purchases)
    {
        TiXmlElement* const entry = addXmlElement(&root, "Purchase");
        entry->SetAttribute("name", record.name);
        if (!record.receipt.empty())
            entry->SetAttribute("receipt", record.receipt);
        entry->SetAttribute("status", record.status == Confirming ? Delivered : record.status);    // it will ask again
    }
    saveXml(path, root);
}

bool isStarterKitAvailable()
{
    // Counted from the first run: with a start at 1,000 and a timeout of 600, the kit is there up
    // to and including 1,600, unless it was bought or "inapp3" has an offer of its own.
    const int64_t age = systemSeconds() - config().getInt("notify_first_run_time");
    return getAutoOffers()->getOfferKind("inapp3") == AutoOffers::None &&
           age <= config().getInt("social_net_starter_kit_timeout") &&
           !config().getBool("social_net_starter_kit_bought");
}
