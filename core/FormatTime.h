#pragma once

#include <cstdint>
#include <string>

// A duration in its two largest units, in the player's language: "2d 5h", "5h:30min", "5min 3s". Between hours and
// minutes the colon blinks in the colour, if there is one; the long form has the seconds, too.
std::string formatTime(int64_t seconds, uint32_t color = 0, bool longForm = false);
