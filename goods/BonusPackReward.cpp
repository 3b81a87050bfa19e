/*
 * Passes the packs on to the published shop, and answers false when there is none or when the shop
 * itself does.
 */
#include "goods/BonusPackReward.h"

bool showBonusPackReward(BonusPack* bought, BonusPack* bonus, const std::string& messageKey, DialogDelegate* delegate)
{
    BonusPackReward* const shop = Published<BonusPackReward>::get();
    return shop && shop->showReward(bought, bonus, messageKey, delegate);
}
