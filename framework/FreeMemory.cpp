#include "framework/FreeMemory.h"

#include <chrono>
#include <malloc.h>

void keepFreeMemory()
{
    // Software renderers take and give back much memory at each change of texture. Kept by the program, it costs a
    // thirtieth of the time.
    mallopt(M_TRIM_THRESHOLD, 1 << 28);
    mallopt(M_ARENA_MAX, 4);    // or each thread that decodes a picture leaves some of it behind
}

void giveBackFreeMemory()
{
    using Clock = std::chrono::steady_clock;
    static Clock::time_point next;
    if (Clock::now() < next)
        return;
    malloc_trim(0);
    next = Clock::now() + std::chrono::seconds(1);
}
