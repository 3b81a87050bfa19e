#pragma once

#include <string>

// Where a widget stands in its parent, or a text in its label. The lowest digit places it horizontally, the next one
// vertically, and the third tells whether the position is rounded down to whole units.
enum Alignment
{
    AlignLeft = 0x1,
    AlignCenter = 0x2,
    AlignRight = 0x3,
    AlignHorizontal = 0xF,
    AlignTop = 0x10,
    AlignMiddle = 0x20,
    AlignBottom = 0x30,
    AlignVertical = 0xF0,
    AlignExact = 0x100,
    AlignWhole = 0x200,
    AlignRounding = 0xF00,
};

int parseAlignment(const std::string& name);    // "NW", "C", "SEs", "CH"...; AlignWhole for any other name
