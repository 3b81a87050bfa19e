#pragma once

#include "core/Geometry.h"

#include <vector>

// How the items of a board stand: lines that share its height, in each of them cells that share its width.
class HOGItemPlacing
{
public:
    explicit HOGItemPlacing(std::vector<int> cellsInLines) : lines(std::move(cellsInLines)) {}

    int count() const;                // of all cells
    ofPoint cell(int index) const;    // its column and line
    int lineCount() const { return static_cast<int>(lines.size()); }
    int itemsInLine(int line) const { return line < lineCount() ? lines[line] : 0; }

private:
    std::vector<int> lines;
};

// Each for a number of things to find, of which a board lists only so many at a time.
HOGItemPlacing placeInTwoLines(int things, int most);    // the upper one takes the odd thing
HOGItemPlacing placeInRow(int things, int most);
HOGItemPlacing placeInColumn(int cells);
