#pragma once

#include <cstdint>
#include <string>

class BonusPack;

// A product that is sold for money, as a setting "inapp..." describes it.
struct InAppProduct
{
    std::string what;    // the pack that it brings
    std::string inAppName;
    std::string storeId;

    struct Bonus
    {
        BonusPack* pack = nullptr;
        int64_t endTime = 0;    // 0: stays
    };
    Bonus getBonus() const;    // what comes with it at the moment
};
