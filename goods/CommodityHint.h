#pragma once

#include "goods/Commodity.h"

// Hints. Some kinds come back with time after the last one is used.
class CommodityHint : public CommodityInConfig
{
public:
    using CommodityInConfig::CommodityInConfig;
    void add(uint32_t amount, bool bought) override;
    void update() override;
    bool needsRecharge() const override;
    int64_t getRechargeTime() const;        // when the next one comes, in seconds since 1970; 0: not known yet
    int64_t getRechargeInterval() const;    // seconds; 0 for a kind that doesn't come back

private:
    std::string getRechargeKey() const;
    void announceRecharged() const;
};
