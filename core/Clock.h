#pragma once

#include <cstdint>

int64_t ofGetSystemTime();           // milliseconds; never jumps
int64_t ofGetElapsedTimeMillis();    // since the program started
int64_t systemSeconds();             // since 1970, as the player's clock says
int64_t currentTime();               // the same, but as it was when the frame began
