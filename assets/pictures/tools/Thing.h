#pragma once

#include "Picture.h"

#include <string>

class EmojiFont;

// Something to find in a scene, as a line of scenes/*.txt describes it.
struct Thing
{
    std::string name;
    std::string emoji;
    float x = 0, y = 0;    // its middle
    float size = 0;        // its longer side, before it is turned
    float angle = 0;
    bool flip = false;
    Pixel tint;
    float shade = 0;    // 0 to 1
    bool hasOutline = false;
    std::string recipe;    // "Wood,Water"

    // Throws std::runtime_error that says what is wrong with the text.
    static Thing parse(const std::string& name, const std::string& text);

    Picture draw(EmojiFont& font) const;        // in the light of its place, with its shadow
    Picture drawMask(EmojiFont& font) const;    // the same size: where it can be tapped
    Picture drawOutline(EmojiFont& font, const Picture& globe) const;

private:
    Picture drawLit(EmojiFont& font) const;    // with room for the shadow
};
