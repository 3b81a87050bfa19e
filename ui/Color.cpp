/*
 * Reads colours from hexadecimal text and blends two packed colours.
 */
#include "ui/Color.h"

#include <cstdlib>

uint32_t parseHexColor(const std::string& text, uint32_t fallback)
{
    if (text.empty())
        return fallback;
    char* end = nullptr;
    const unsigned long long color = std::strtoull(text.c_str(), &end, 16);
    return *end == 0 ? static_cast<uint32_t>(color) : fallback;
}

uint32_t lerpColor(uint32_t from, uint32_t to, float t)
{
    uint32_t color = 0;
    for (int shift = 0; shift < 32; shift += 8)
    {
        // Each channel is shifted down to 0 to 255 before blending: from 0 to 255 with t at 0.5
        // gives 127.
        const int a = from >> shift & 0xFF;
        const int b = to >> shift & 0xFF;
        color |= (static_cast<uint32_t>(static_cast<int>(a + t * (b - a))) & 0xFF) << shift;
    }
    return color;
}
