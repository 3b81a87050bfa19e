/*
 * Splits a board's cells into lines and turns a running index into a column and a line.
 */
#include "hog/panel/HOGItemPlacing.h"

#include <algorithm>
#include <numeric>

int HOGItemPlacing::count() const
{
    return std::accumulate(lines.begin(), lines.end(), 0);
}

ofPoint HOGItemPlacing::cell(int index) const
{
    int line = 0;
    for (; line < lineCount() && index >= lines[line]; ++line)
        index -= lines[line];
    return line < lineCount() ? ofPoint{float(index), float(line), 0} : ofPoint{};
}

HOGItemPlacing placeInTwoLines(int things, int most)
{
    // 7 things make lines of 4 and 3, and 0 things count as 1.
    const int cells = std::clamp(things, 1, most);
    return HOGItemPlacing({(cells + 1) / 2, cells / 2});
}

HOGItemPlacing placeInRow(int things, int most)
{
    return HOGItemPlacing({std::clamp(things, 0, std::max(most, 0))});
}

HOGItemPlacing placeInColumn(int cells)
{
    return HOGItemPlacing(std::vector<int>(std::max(cells, 0), 1));
}
