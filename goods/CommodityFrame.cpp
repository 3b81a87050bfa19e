/*
 * Stores end times in the two settings where other goods store amounts, and the later of the two
 * counts. add moves the end further away, getAmount compares it with the clock, and update, called
 * in every frame, notices when the time runs out.
 */
#include "goods/CommodityFrame.h"

#include "core/Clock.h"
#include "core/Config.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr uint32_t secondsOfHour = 3600;
constexpr uint32_t secondsOfDay = 24 * secondsOfHour;

uint32_t now()
{
    return static_cast<uint32_t>(systemSeconds());
}
}

uint32_t CommodityFrame::getEndTime() const
{
    return std::max(getFreeAmount(), getBoughtAmount());
}

uint32_t CommodityFrame::getAmount() const
{
    return now() <= getEndTime() ? 1 : 0;
}

void CommodityFrame::add(uint32_t hours, bool bought)
{
    // Time that still runs is extended, whichever setting holds it: with 2 hours left, adding 3
    // ends it 5 hours from now. Time that is over starts again from now.
    const uint32_t start = std::max(getEndTime(), now());
    config().setInt(bought ? boughtKey : freeKey, start + hours * secondsOfHour);
    announceChange();
}

void CommodityFrame::spend(uint32_t amount)
{
    if (amount == 0)
        return;

    // Both have to go, because the later end counts and one left over would keep the good working.
    config().setInt(boughtKey, 0);
    config().setInt(freeKey, 0);
    announceChange();
}

// Whoever shows it hears when its time is over.
void CommodityFrame::update()
{
    const bool works = getAmount() != 0;
    // The new state is stored in the same step, so the end is announced once. The start needs no
    // word here, as add announces it.
    if (std::exchange(worked, works) && !works)
        announceChange();
}

CommodityIndicator CommodityFrame::getIndicator() const
{
    if (getAmount() == 0)
        return {.quantity = 24};

    // Given back, it is worth half its price, less the time that has gone.
    const uint32_t left = std::min(getEndTime() - now(), secondsOfDay);
    // With 12 hours left this is 43200 * 0.5 / 86400 = 0.25. A day or more gives 0.5.
    return {CommodityIndicator::Active, left * 0.5f / secondsOfDay, 1};
}

CommodityIndicator CommodityLuck::getIndicator() const
{
    // Running luck counts as Full and not as Active, so it isn't offered for giving back as its
    // base class is.
    return getAmount() == 0 ? CommodityIndicator{.quantity = 2} : CommodityIndicator{.kind = CommodityIndicator::Full};
}
