#pragma once

#include "core/Geometry.h"
#include "framework/ScalingFont.h"

#include <cstdint>
#include <string>
#include <vector>

// Texts may colour a span, "{{color=ffda6228}}locked{{/color}}", and mark with "|" where a long word may break. Neither
// shows or takes room.
//
// `lineHeight` is the size at which the font is used, 0 its own. Lines stand the font's line height at that size apart.

// A piece of one line in one colour.
struct TextRun
{
    float x = 0, y = 0;
    uint32_t color = 0xFFFFFFFF;
    bool fromMarkup = false;
    std::string text;
};

// Breaks the text at blanks so that no line is wider than `width`, and cuts a word that alone is too wide. A width
// below 1 gives the text unchanged and leaves `widest` and `height` (of all lines) alone.
std::string fitMarkupText(const std::string& text, ScalingFont* font, float width, int lineHeight,
                          int* widest = nullptr, int* height = nullptr);

// Places the text in the area, whose coordinates the runs share. `alignment`: the low nibble places each line, 1 left,
// 2 centred, else right; the next one the block, 1 top, 2 middle, else bottom; 0x200 keeps to whole units.
// A vector kept from frame to frame is filled again without allocating.
void layoutMarkupText(ScalingFont* font, const ofRectangle& area, std::vector<TextRun>& runs, const std::string& text,
                      bool wrap, uint32_t color, int lineHeight, int alignment);

// Runs that got no colour from markup are drawn in `color`.
void drawMarkupRuns(int lineHeight, ScalingFont* font, uint32_t color, const std::vector<TextRun>& runs);
