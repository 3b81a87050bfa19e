#pragma once

#include <functional>
#include <string>

class BonusPack;
class DialogDelegate;

// Shows a pack in the reward box and gives its goods to the player. The shop, which has the box, sets what it does;
// false until then.
bool showBonusPackReward(BonusPack* bought, BonusPack* bonus, const std::string& messageKey, DialogDelegate* delegate);

using BonusPackRewardFunction =
    std::function<bool(BonusPack* bought, BonusPack* bonus, const std::string& messageKey, DialogDelegate* delegate)>;
void setBonusPackReward(BonusPackRewardFunction show);
