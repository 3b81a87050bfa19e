#pragma once

#include <cstdint>
#include <string>

// Colours are written 0xAARRGGBB; six digits are therefore transparent.
uint32_t parseHexColor(const std::string& text, uint32_t fallback);    // the fallback unless all of it is a number
uint32_t lerpColor(uint32_t from, uint32_t to, float t);               // channel by channel, cut to whole numbers
