/*
 * Turns a purchase into a drawn pack that the reward box shows, whatever the amount; the good
 * itself keeps no count.
 */
#include "goods/CommodityBonuspack.h"

#include "goods/BonusPackReward.h"
#include "goods/CommodityManager.h"

void CommodityBonuspack::add(uint32_t, bool)
{
    BonusPack* pack = getCommodities()->pickSurprise();
    if (!pack)
        return;

    // The pack belongs to the manager, so the name set here stays with it for later draws.
    if (pack->stat.empty())
        pack->stat = "commodity_random_bonuspack";
    showBonusPackReward(nullptr, pack, "SHOP_INAPP_SUCCESS_MESSAGE", nullptr);
}
