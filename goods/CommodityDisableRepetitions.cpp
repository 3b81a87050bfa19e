/*
 * Keeps a switch in the two settings of a good: the bought one holds forever while it is on, and
 * both hold 0 while it is off. The constructor converts whatever was stored before into one of
 * these two states. After that add and spend change it through setActive, which does the writing
 * and announces it.
 */
#include "goods/CommodityDisableRepetitions.h"

#include "core/Clock.h"
#include "core/Config.h"

#include <algorithm>
#include <limits>

// The largest value that still fits an int, as getIndicator casts it to one.
static constexpr uint32_t forever = std::numeric_limits<int32_t>::max();

CommodityDisableRepetitions::CommodityDisableRepetitions(const std::string& setting) : CommodityInConfig(setting)
{
    // Older games sold it for some hours and kept the end time. Whoever has hours left keeps it for good.
    const uint32_t end = std::max(getFreeAmount(), getBoughtAmount());
    setActive(end == forever || currentTime() < end);
}

void CommodityDisableRepetitions::setActive(bool active)
{
    config().setInt(boughtKey, active ? forever : 0);
    config().setInt(freeKey, 0);
    announceChange();
}

uint32_t CommodityDisableRepetitions::getAmount() const
{
    // The sum equals forever only because setActive clears the earned setting; anything left there
    // would make the switch read as off.
    return getFreeAmount() + getBoughtAmount() == forever ? 1 : 0;
}

void CommodityDisableRepetitions::add(uint32_t amount, bool)
{
    // The size of the amount doesn't matter, so buying it twice changes nothing.
    setActive(amount != 0);
}

void CommodityDisableRepetitions::spend(uint32_t amount)
{
    if (amount != 0)
        setActive(false);
}

CommodityIndicator CommodityDisableRepetitions::getIndicator() const
{
    return getAmount() != 0 ? CommodityIndicator{CommodityIndicator::Active, 0.5f, 1}
                            : CommodityIndicator{CommodityIndicator::Buyable, 1, static_cast<int>(forever)};
}
