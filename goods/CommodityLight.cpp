/*
 * Handles the types of light through two settings that all of them share: which type burns and how
 * much power it has. An object reads the power as its own only while its type is the stored one,
 * so adding to one light puts out another. The everlasting type ignores the stored power and
 * counts as full while it burns.
 */
#include "goods/CommodityLight.h"

#include "core/Config.h"

#include <algorithm>

namespace
{
const char* const typeKey = "initgame_params_light_type";
const char* const powerKey = "initgame_params_light_power";
constexpr int fullPower = 100;
}

bool CommodityLight::isBurning() const
{
    return config().getInt(typeKey) == type;
}

uint32_t CommodityLight::getAmount() const
{
    if (!isBurning())
        return 0;
    return isEverlasting() ? fullPower : config().getInt(powerKey);
}

void CommodityLight::add(uint32_t amount, bool)
{
    // Has to be read before the type is written. With 40 left in type 1, adding 30 to type 2 gives
    // 30; after the switch it would count the foreign 40 too. The sum is made in 64 bits so that a
    // huge amount is cut to 100 and doesn't wrap.
    const uint64_t power = isEverlasting() ? fullPower : uint64_t{getAmount()} + amount;
    config().setInt(typeKey, type);
    config().setInt(powerKey, static_cast<uint32_t>(std::min<uint64_t>(power, fullPower)));
    if (amount != 0)
        announceChange();
}

void CommodityLight::spend(uint32_t amount)
{
    if (!isBurning())
        return;

    // Spending 50 of 30 leaves 0, as the smaller of the two is taken.
    if (!isEverlasting())
        config().setInt(powerKey, getAmount() - std::min(amount, getAmount()));
    else if (amount == fullPower)    // all of it or nothing
    {
        // From here on isBurning is false for this object, which is how giveBack tells that the
        // light was really given up.
        config().setInt(typeKey, 1);
        config().setInt(powerKey, 0);
    }
    announceChange();
}

void CommodityLight::giveBack(uint32_t amount)
{
    spend(amount);
    // A smaller amount than full power leaves the light burning, and then there is nothing to
    // refill.
    if (isEverlasting() && !isBurning())
    {
        config().setInt(powerKey, fullPower);    // the first type burns now, and nobody is left in the dark
        announceChange();
    }
}

CommodityIndicator CommodityLight::getIndicator() const
{
    if (isEverlasting())
        return isBurning() ? CommodityIndicator{CommodityIndicator::Active, 0.5f, fullPower}
                           : CommodityIndicator{CommodityIndicator::Buyable, 1, fullPower};

    // While the everlasting light burns the shop has no use for the others, and buying one would
    // replace it.
    if (config().getInt(typeKey) == everlastingType)
        return {CommodityIndicator::Hidden, 1, 0};

    // With 70 left, 30 are missing: the shop sells 30 for 0.3 of the price. A type that doesn't
    // burn has 0, so it is sold whole.
    const int missing = fullPower - static_cast<int>(getAmount());
    return missing > 0 ? CommodityIndicator{CommodityIndicator::Buyable, missing / float(fullPower), missing}
                       : CommodityIndicator{CommodityIndicator::Full, 1, 0};
}
