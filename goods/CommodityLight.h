#pragma once

#include "goods/Commodity.h"

// One of the three types of light. Only one burns at a time; the third costs nothing to use and always burns fully.
class CommodityLight : public Commodity
{
public:
    explicit CommodityLight(uint32_t type) : type(type) {}
    uint32_t getAmount() const override;
    void add(uint32_t amount, bool bought) override;
    void spend(uint32_t amount) override;
    void giveBack(uint32_t amount) override;
    CommodityIndicator getIndicator() const override;
    uint32_t getFreeAmount() const override { return 0; }
    uint32_t getBoughtAmount() const override { return getAmount(); }

private:
    bool isBurning() const;
    bool isEverlasting() const { return type == everlastingType; }

    static constexpr uint32_t everlastingType = 3;
    const uint32_t type;
};
