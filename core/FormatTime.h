#pragma once

#include <cstdint>
#include <string>

// A duration in its two largest units, in the player's language: "2 d 5 h", "23:59 h", "5 min 3 s". In hours and
// minutes the colon blinks in the colour, if there is one; the long form has the seconds instead.
std::string formatTime(int64_t seconds, uint32_t color = 0, bool longForm = false);
