#pragma once

#include <cstdint>
#include <string>

// A duration in its two largest units, in the player's language. With hours and minutes a colon in the colour blinks
// once a second between them; the long form shows the seconds instead.
std::string formatTime(int64_t seconds, uint32_t color = 0, bool longForm = false);
