#pragma once

#include "goods/Commodity.h"

// A good that works until an end time: marks around the elements, luck. It is added in hours.
class CommodityFrame : public CommodityInConfig
{
public:
    using CommodityInConfig::CommodityInConfig;
    uint32_t getAmount() const override;    // 1 while it works
    void add(uint32_t hours, bool bought) override;
    void spend(uint32_t amount) override;
    CommodityIndicator getIndicator() const override;
    void update() override;
    bool worksForHours() const override { return true; }
    uint32_t getEndTime() const;    // seconds since 1970

private:
    bool worked = false;    // in the last frame
};

class CommodityLuck : public CommodityFrame
{
public:
    using CommodityFrame::CommodityFrame;
    CommodityIndicator getIndicator() const override;
};
