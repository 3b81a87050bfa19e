#include "core/Random.h"

#include <algorithm>
#include <atomic>
#include <cmath>

namespace
{
// SplitMix64: a counter whose value is stirred, so that any thread can draw without a lock.
std::atomic<uint64_t> counter = 1;

uint64_t stir(uint64_t value)
{
    value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
    value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
    return value ^ (value >> 31);
}
}

int randomDraw()
{
    return static_cast<int>(stir(counter.fetch_add(0x9e3779b97f4a7c15)) >> 49);
}

void seedRandom(uint32_t seed)
{
    counter = seed;
}

int randomIndex(int count)
{
    return count < 1 ? 0 : randomDraw() % count;
}

float randomFloat(float a, float b)
{
    return std::min(a, b) + randomFloat() * std::abs(b - a);
}

float randomFloat()
{
    return randomDraw() / 32768.0f;
}
