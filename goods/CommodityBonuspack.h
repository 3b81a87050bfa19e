#pragma once

#include "goods/Commodity.h"

// A surprise: whoever buys it gets a random pack.
class CommodityBonuspack : public Commodity
{
public:
    uint32_t getAmount() const override { return 0; }
    void add(uint32_t amount, bool bought) override;
    void spend(uint32_t amount) override {}
    CommodityIndicator getIndicator() const override { return {.quantity = 0}; }
    uint32_t getFreeAmount() const override { return 0; }
    uint32_t getBoughtAmount() const override { return 0; }
};
