#include "goods/CommodityMana.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/EventDispatcher.h"

void CommodityMana::add(uint32_t amount, bool bought)
{
    CommodityInConfig::add(amount, bought);
    sendEvent("blink_mana", this);
}

void CommodityMana::spend(uint32_t amount)
{
    sendEvent("mana_subtracted", this, &amount);

    const Config& config = *Application::instance()->getConfig();
    if (!config.getBool("mana_unlimited_purchased"))
        CommodityInConfig::spend(amount);
    if (getAmount() <= config.getInt("social_net_mana_depleted_threshold"))
        sendEvent("event_mana_depleted", this);
}
