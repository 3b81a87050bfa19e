/*
 * Gives a store product a temporary mana bonus after a purchase attempt for another one.
 * onPurchaseEnded picks the product, makeBonus builds its pack as JSON, and startAction registers
 * the pack, records the action and saves it. update drops what has run out, while load brings back
 * what still runs. The list of actions, the packs registered with the commodity manager and the
 * saved file have to change together, so whatever alters one of them takes care of the others.
 */
#include "shop/offers/AutoAction.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "core/Paths.h"
#include "core/Xml.h"
#include "goods/CommodityManager.h"
#include "shop/purchases/InAppManager.h"

#include <algorithm>

namespace
{
const char* const enabledKey = "auto_action_enable";

bool isLargerMana(const std::string& storeId)
{
    // Judges the kind of product by its id alone. That it is larger follows from the order of the
    // product list, which findNextManaProduct walks forward.
    const auto has = [&](const char* part) { return storeId.find(part) != std::string::npos; };
    return has("mana") && !has("unlimited") && !has("starterKit");
}

void removePack(const AutoAction::ActionData& action)
{
    getCommodities()->removeBonusPack(action.getBonusPackName());
}

void addPack(const AutoAction::ActionData& action)
{
    // The pack's name depends only on the product's id, so a pack of an earlier action for that
    // product has to go first.
    removePack(action);
    getCommodities()->addBonusPack(action.Bonus);
}
}

int64_t AutoAction::ActionData::getEndTime() const
{
    // Only the start is saved. The timeout is read on each call, so a changed setting also moves
    // the end of actions that already run.
    return StartTime + config().getInt("auto_action_timeout");
}

bool AutoAction::ActionData::isRunning() const
{
    const int64_t now = currentTime();
    // Both ends count: started at 1000 with a timeout of 3600, it runs from 1000 to 4600. A start
    // in the future, as after the clock was set back, isn't running.
    return StartTime <= now && now <= getEndTime();
}

AutoAction::AutoAction()
{
    load();
    addToReloadList(this);
}

AutoAction::~AutoAction()
{
    save();
}

void AutoAction::reload()
{
    // The packs must go before load() clears the list, because their names are derived from its
    // entries. load() then registers those that still run.
    for (const ActionData& action : actions)
        removePack(action);
    load();
    sendEvent("e_update_inapp_widget", this);
}

const AutoAction::ActionData* AutoAction::findAction(const std::string& storeId) const
{
    const auto action = std::ranges::find(actions, storeId, &ActionData::id);
    // The pointer leads into the vector, so it must not be kept across update, reload or
    // startAction.
    return storeId.empty() || action == actions.end() ? nullptr : &*action;
}

void AutoAction::update()
{
    const auto hasEnded = [](const ActionData& action)
    {
        if (action.isRunning())
            return false;
        // The pack is removed within the test itself, as erase_if drops the entry that holds its
        // name right afterwards.
        removePack(action);
        return true;
    };
    if (actions.empty() || std::erase_if(actions, hasEnded) == 0)
        return;
    save();
    sendEvent("e_update_inapp_widget", this);
}

// Starting one

void AutoAction::onPurchaseEnded(const std::string& storeId)
{
    if (!config().getBool(enabledKey))
        return;
    const std::string favoured = pickProduct(storeId);
    if (!favoured.empty())
        startAction(favoured);
}

std::string AutoAction::pickProduct(const std::string& storeId) const
{
    const JsonDocument products(config().getString("auto_action_info"));
    // A table in the settings replaces the search altogether; a product that it doesn't list isn't
    // looked for in the shop's order.
    return products.isEmpty() ? findNextManaProduct(storeId) : products.child(storeId).asString();
}

std::string AutoAction::findNextManaProduct(const std::string& storeId) const
{
    const InAppManager& shop = *getInApps();
    const std::vector<InAppProduct>& products = shop.getProducts();
    auto product = std::ranges::find(products, storeId, &InAppProduct::storeId);
    if (storeId.empty() || product == products.end())
        return "";

    while (++product != products.end())
    {
        const std::string& id = product->storeId;
        const StoreProduct* const offered = shop.getProduct(id);
        // Products that the store doesn't offer, or gives no price for, are passed over and don't
        // end the search.
        if (!offered || offered->price.empty())
            continue;
        // Tested before the kind of product, so the first priced product with an offer of its own
        // ends the search, even if it isn't mana. No bonus then skips ahead to a still later
        // product.
        if (isTaken(*product))
            return "";
        if (isLargerMana(id))
            return id;
    }
    return "";
}

bool AutoAction::isTaken(const InAppProduct& product) const
{
    return findAction(product.storeId) || product.getBonus().pack;
}

void AutoAction::startAction(const std::string& storeId)
{
    const InAppManager& shop = *getInApps();
    // The store's id leads to the name in the settings, and that name to the product. If either
    // step fails, infoID stays empty and makeBonus refuses the action.
    const InAppProduct* const sold = shop.findStoreProduct(storeId);
    const InAppProduct* const product = sold ? shop.findProduct(sold->inAppName) : nullptr;
    ActionData action{currentTime(), storeId, product ? product->inAppName : "", ""};
    action.Bonus = makeBonus(action);
    if (action.Bonus.empty())
        return;

    addPack(action);
    // One action per product: a new one replaces the former and starts its time again.
    std::erase_if(actions, [&](const ActionData& former) { return former.id == storeId; });
    actions.push_back(action);
    save();
    sendEvent("e_update_inapp_widget", this);
}

// A part of the mana that the product brings anyway
std::string AutoAction::makeBonus(const ActionData& action) const
{
    const BonusPack* const pack = findBonusPack(action.id);
    if (action.infoID.empty() || !pack || pack->items.empty())
        return "";

    JsonDocument bonus;
    bonus.getOrCreateChild("name", JsonString).setString(action.getBonusPackName());
    const JsonNodeRef item = bonus.getOrCreateChild("items", JsonArray).getOrCreateChild("", JsonObject);
    item.getOrCreateChild("name", JsonString).setString("mana");
    const int64_t percent = config().getInt("auto_action_bonus_percent");
    // Multiplied before dividing, since both are whole numbers: 500 at 30 per cent gives 15000 /
    // 100 = 150, while 30 / 100 alone would be 0. Only the first item of the pack counts.
    item.getOrCreateChild("amount", JsonInt).setInt(pack->items[0].amount * percent / 100);
    return bonus.toString();
}

// File

void AutoAction::load()
{
    actions.clear();
    // Set before the early return, because save() writes to this path even when nothing was
    // loaded.
    path = getSavePath("auto_action.xml");
    TiXmlDocument document;
    if (!config().getBool(enabledKey) || !loadSavedXml(document, path, "Actions"))
        return;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Action"))
    {
        const ActionData action{getXmlTextTime(entry->FirstChildElement("StartTime")), getXmlAttribute(entry, "id"),
                                getXmlAttribute(entry, "infoID"), getXmlText(entry->FirstChildElement("Bonus"))};
        if (!action.isRunning())
            continue;
        addPack(action);
        actions.push_back(action);
    }
}

void AutoAction::save()
{
    TiXmlElement root("Actions");
    for (const ActionData& action : actions)
    {
        TiXmlElement* const entry = addXmlElement(&root, "Action");
        entry->SetAttribute("id", action.id);
        entry->SetAttribute("infoID", action.infoID);
        addXmlTextInt(addXmlElement(entry, "StartTime"), action.StartTime);
        addXmlText(addXmlElement(entry, "Bonus"), action.Bonus);
    }
    saveXml(path, root);
}

int64_t getOfferTimeLeft()
{
    const InAppManager* const shop = getInApps();
    int64_t end = 0;
    if (shop)
    {
        for (const InAppProduct& product : shop->getProducts())
        {
            const int64_t bonusEnd = product.getBonus().endTime;
            // Keeps the earliest end; 0 stands for no end, both in the product and in the
            // variable.
            if (bonusEnd != 0 && (end == 0 || bonusEnd < end))
                end = bonusEnd;
        }
    }

    const int64_t now = currentTime();
    if (end != 0)
        return end - now;
    // Reached only when no product has a bonus with an end. A date that has passed gives 0.
    return std::max<int64_t>(0, config().getInt("social_net_action_ends_at_time") - now);
}
