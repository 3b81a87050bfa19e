/*
 * Reads a steady clock for measuring time, which a change of the player's clock does not move, and
 * the system clock for calendar seconds.
 */
#include "core/Clock.h"

#include <chrono>

namespace
{
const int64_t programStart = ofGetSystemTime();
}

int64_t ofGetSystemTime()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

int64_t ofGetElapsedTimeMillis()
{
    return ofGetSystemTime() - programStart;
}

int64_t systemSeconds()
{
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}
