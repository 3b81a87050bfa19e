#pragma once

#include <cstdint>
#include <iterator>
#include <vector>

// From any thread. Tests seed it to get the same draws again.
void seedRandom(uint32_t seed);
int randomDraw();                                       // 0 to 32767
int randomIndex(int count);                             // 0 to count - 1, also 0 when there is nothing to choose from
int randomByWeight(const std::vector<int>& weights);    // an index; -1 when no weight is above 0
float randomFloat();                                    // from 0 up to, but not including, 1
float randomFloat(float a, float b);

template <class List> auto& pickRandom(List& list)    // which isn't empty
{
    return *std::next(list.begin(), randomIndex(static_cast<int>(list.size())));
}
