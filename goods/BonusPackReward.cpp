#include "goods/BonusPackReward.h"

#include <utility>

static BonusPackRewardFunction showReward;

bool showBonusPackReward(BonusPack* bought, BonusPack* bonus, const std::string& messageKey, DialogDelegate* delegate)
{
    return showReward && showReward(bought, bonus, messageKey, delegate);
}

void setBonusPackReward(BonusPackRewardFunction show)
{
    showReward = std::move(show);
}
