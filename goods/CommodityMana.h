#pragma once

#include "goods/Commodity.h"

// The money of the game. Whoever bought it without limit spends nothing.
class CommodityMana : public CommodityInConfig
{
public:
    using CommodityInConfig::CommodityInConfig;
    void add(uint32_t amount, bool bought) override;
    void spend(uint32_t amount) override;
    CommodityIndicator getIndicator() const override { return {.kind = CommodityIndicator::Full}; }
};

bool hasUnlimitedMana();
bool canPay(uint32_t mana);
bool pay(uint32_t mana);    // false, and nothing is spent, when the player can't
