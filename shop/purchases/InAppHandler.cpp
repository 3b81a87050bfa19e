/*
 * Finds the goods for a paid product and shows them in the reward box. apply() takes the pack that
 * the setting names under "what", or makes one from the id of a phone payment, and adds a bonus
 * from the setting or from a running action. It returns true only if the box was shown; after
 * false InAppManager keeps the purchase and tries again.
 */
#include "shop/purchases/InAppHandler.h"

#include "core/Application.h"
#include "core/Clock.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"
#include "shop/offers/AutoAction.h"

#include <algorithm>
#include <map>
#include <optional>

namespace
{
const std::string phonePrefix = "fortumo";
const std::string unlimitedMana = "mana_unlimited";

// The most mana that any product brings.
int findLargestMana()
{
    std::map<std::string, std::string> settings;
    config().getValuesWithPrefix("inapp", settings);
    int largest = 0;
    for (const auto& [name, text] : settings)
    {
        // Settings that name no known pack are passed over. If none is left the result is 0, and
        // makePhonePack() refuses every amount.
        if (const BonusPack* pack = findBonusPack(JsonDocument(text).child("what").asString()))
            largest = std::max(largest, pack->getAmount("mana"));
    }
    return largest;
}

// "fortumo_250" brings 250 mana.
std::optional<BonusPack> makePhonePack(const std::string& storeId)
{
    bool whole = false;
    // The prefix and the underscore take 8 characters, so "fortumo_250" leaves "250". min() keeps
    // substr() from throwing on a bare "fortumo".
    const int amount = stringToInt(storeId.substr(std::min(storeId.size(), phonePrefix.size() + 1)), &whole);
    Commodity* const mana = findCommodity("mana");
    // The amount is read from the id itself, so the largest pack on sale caps it: if that has
    // 1,000 mana, "fortumo_5000" gives nothing.
    if (!whole || amount <= 0 || amount > findLargestMana() || !mana)
        return std::nullopt;

    BonusPack pack;
    pack.items.push_back({mana, amount, true});
    return pack;
}

BonusPack* findBonus(const JsonDocument& settings, const std::string& storeId)
{
    const int64_t now = currentTime();
    BonusPack* const bonus = findBonusPack(settings.child("bonus").asString());
    // Without an end time now is compared with itself, so the bonus doesn't expire. One that has
    // expired gives none at all; the action below is asked only when the setting names no known
    // bonus.
    if (bonus)
        return settings.child("bonusEndTime").asIntOr(now) >= now ? bonus : nullptr;

    const AutoAction* const actions = getAutoAction();
    const AutoAction::ActionData* const action = actions ? actions->findAction(storeId) : nullptr;
    return action ? findBonusPack(action->getBonusPackName()) : nullptr;
}

void nameInStatistics(BonusPack* pack, const std::string& stat)
{
    if (pack && pack->stat.empty())
        pack->stat = stat;
}
}

bool InAppHandlerBonusPack::apply(const std::string& storeId, const std::string&)
{
    const JsonDocument settings(config().getString(inAppName));
    BonusPack* pack = findBonusPack(settings.child("what").asString());
    // Declared outside the block below because pack points into it until the reward has been
    // shown.
    std::optional<BonusPack> phonePack;
    if (storeId.starts_with(phonePrefix))
    {
        phonePack = makePhonePack(storeId);
        // An unusable phone id clears pack even if the setting named one, so nothing is given for
        // it.
        pack = phonePack ? &*phonePack : nullptr;
    }
    if (!pack)
        return false;

    BonusPack* const bonus = findBonus(settings, storeId);
    nameInStatistics(pack, "in_app_handler_bonus_base");
    nameInStatistics(bonus, "in_app_handler_bonus");
    if (!showBonusPackReward(pack, bonus, "SHOP_INAPP_SUCCESS_MESSAGE", nullptr))
        return false;

    if (pack->name == unlimitedMana)
    {
        config().setBool("mana_unlimited_purchased", true);
        sendEvent("update_mana_widget", this);
        sendEvent("e_update_inapp_widget", this);    // nobody pays for it twice
    }
    return true;
}

bool InAppHandlerBonusPack::isConsumable() const
{
    const JsonDocument settings(config().getString(inAppName));
    const JsonNodeRef flag = settings.child("consumable");
    // A setting without the flag counts as consumable.
    return !flag || flag.asBool();
}
