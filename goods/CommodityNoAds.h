/*
 * A commodity without a real count: it reports one bought piece whatever happened before, ignores
 * spending, and passes any addition on to setNoAdsBought().
 */
#pragma once

#include "goods/Commodity.h"

// The game without advertisements.
class CommodityNoAds : public Commodity
{
public:
    uint32_t getAmount() const override { return 1; }
    void add(uint32_t amount, bool bought) override;
    void spend(uint32_t amount) override {}
    CommodityIndicator getIndicator() const override { return {.kind = CommodityIndicator::Hidden}; }
    uint32_t getFreeAmount() const override { return 0; }
    uint32_t getBoughtAmount() const override { return 1; }
};

void setNoAdsBought();
