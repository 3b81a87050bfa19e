#pragma once

#include "framework/ScalingFont.h"

// Uses a font, which others share, at another size for as long as this lives. 0: the loaded size.
class FontSize
{
public:
    FontSize(ScalingFont& font, float size) : font(font), former(font.getSize()) { font.setSize(size); }
    ~FontSize() { font.setSize(former); }
    FontSize(const FontSize&) = delete;

private:
    ScalingFont& font;
    const float former;
};
