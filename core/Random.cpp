/*
 * Turns one shared counter into 15-bit draws, from which the indexes, weighted choices and floats
 * are all made, so setting the counter repeats the whole sequence.
 */
#include "core/Random.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <numeric>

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
    // Shifting 64 bits right by 49 leaves the top 15, hence 0 to 32767.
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

int randomByWeight(const std::vector<int>& weights)
{
    const auto add = [](int64_t sum, int weight) { return sum + std::max(weight, 0); };
    const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t(0), add);
    if (sum == 0)
        return -1;
    // Two draws make 30 bits, so sums above 32768 are covered too. With weights 2, 0, 3 and place
    // 2, the subtractions give 0, 0 and -3: index 2.
    int64_t place = (int64_t(randomDraw()) * 32768 + randomDraw()) % sum;
    const auto isHit = [&place](int weight) { return (place -= std::max(weight, 0)) < 0; };
    return static_cast<int>(std::ranges::find_if(weights, isHit) - weights.begin());
}

float randomFloat(float a, float b)
{
    return std::min(a, b) + randomFloat() * std::abs(b - a);
}

float randomFloat()
{
    return randomDraw() / 32768.0f;
}
