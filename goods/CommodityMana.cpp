/*
 * Adds events to the mana kept in settings, and lets other code pay with it. pay asks canPay first
 * and then spends through the good named "mana", so without that good nothing can be paid.
 * Unlimited mana skips the subtraction, but the events go out all the same.
 */
#include "goods/CommodityMana.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "goods/CommodityManager.h"

bool hasUnlimitedMana()
{
    return config().getBool("mana_unlimited_purchased");
}

void CommodityMana::add(uint32_t amount, bool bought)
{
    CommodityInConfig::add(amount, bought);
    sendEvent("blink_mana", this);
}

void CommodityMana::spend(uint32_t amount)
{
    // Goes out before the setting changes.
    sendEvent("mana_subtracted", this, &amount);

    if (!hasUnlimitedMana())
        CommodityInConfig::spend(amount);
    // Sent after each spending that ends at or below the threshold, not just when it is crossed.
    if (getAmount() <= config().getInt("social_net_mana_depleted_threshold"))
        sendEvent("event_mana_depleted", this);
}

bool canPay(uint32_t price)
{
    const Commodity* mana = findCommodity("mana");
    return mana && (hasUnlimitedMana() || mana->getAmount() >= price);
}

bool pay(uint32_t price)
{
    const bool can = canPay(price);
    if (can)
        findCommodity("mana")->spend(price);
    return can;
}
