#pragma once

#include "core/Published.h"

#include <string>

class BonusPack;
class DialogDelegate;

// The shop, which has a box that hands packs over.
class BonusPackReward
{
public:
    virtual ~BonusPackReward() = default;
    virtual bool showReward(const BonusPack* bought, const BonusPack* bonus, const std::string& messageKey,
                            DialogDelegate* delegate) = 0;

private:
    Published<BonusPackReward> published{this};
};

// Shows a pack in the reward box and gives its goods to the player; false while there is no such box.
bool showBonusPackReward(BonusPack* bought, BonusPack* bonus, const std::string& messageKey, DialogDelegate* delegate);
