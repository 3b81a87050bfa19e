#pragma once

#include "Picture.h"

#include <optional>
#include <string>
#include <vector>

class EmojiFont;

// A picture made of emoji, as a line of text describes it. See icons/elements.txt.
struct Icon
{
    struct Layer
    {
        std::string emoji;
        float size = 1, x = 0, y = 0;    // parts of the full width
        float angle = 0, hue = 0;        // degrees
        float saturation = 1, light = 1, alpha = 1;
        bool flip = false;
        std::optional<Pixel> tint;
    };

    std::vector<Layer> layers;

    // Throws std::runtime_error that says what is wrong with the text.
    static Icon parse(const std::string& text);

    // The full size is `width` pixels across, round the point (x, y) of the canvas.
    void draw(Picture& canvas, EmojiFont& font, float x, float y, float width) const;
};

Pixel parseColor(const std::string& hexadecimal);
