#pragma once

#include "goods/Commodity.h"

// Once bought, pairs that the player has made already are not made again.
class CommodityDisableRepetitions : public CommodityInConfig
{
public:
    explicit CommodityDisableRepetitions(const std::string& setting);
    uint32_t getAmount() const override;
    void add(uint32_t amount, bool bought) override;
    void spend(uint32_t amount) override;
    CommodityIndicator getIndicator() const override;

private:
    void setActive(bool active);
};
