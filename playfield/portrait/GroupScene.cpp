/*
 * Computes where groups, pictures and elements stand, without touching widgets. The arrange
 * methods for groups share one path: chooseGrid() picks columns and scale by the number of groups,
 * getCell() gives the cell size, and arrangeColumns() fills the columns, after which some methods
 * shift the result. Panels are laid out separately. Two such results are the ends of a movement,
 * and lerpPlacement() gives the steps between.
 */
#include "playfield/portrait/GroupScene.h"

#include <algorithm>
#include <cmath>

// t = 0 gives `from` and t = 1 gives `to`; values outside that range aren't clamped and overshoot.
Placement lerpPlacement(const Placement& from, const Placement& to, float t)
{
    const auto between = [t](float a, float b) { return a + (b - a) * t; };
    return {{between(from.rect.x, to.rect.x), between(from.rect.y, to.rect.y), between(from.rect.width, to.rect.width),
             between(from.rect.height, to.rect.height)},
            between(from.scale, to.scale),
            between(from.alpha, to.alpha)};
}

// Where things of that height begin so that they stand in the middle of the field.
static float centreIn(float start, float room, float size)
{
    // Cut to whole units: start 100, room 301 and size 100 give 200.5 and thus 200.
    return std::trunc(start + (room - size) / 2);
}

// The more groups there are, the smaller they get. Over the whole field there is room for more columns.
GroupArranger::Grid GroupArranger::chooseGrid(int count, bool wide)
{
    static const struct
    {
        int upTo;
        Grid narrow, wide;
    } grids[] = {
        {4, {1, 0.7f}, {1, 0.7f}},  {8, {2, 0.6f}, {2, 0.6f}},  {10, {2, 0.6f}, {3, 0.6f}},  {12, {2, 0.5f}, {3, 0.6f}},
        {15, {3, 0.5f}, {3, 0.6f}}, {18, {3, 0.5f}, {4, 0.6f}}, {19, {3, 0.42f}, {4, 0.6f}},
    };
    // Takes the first row that is large enough, so the rows must stay sorted by upTo. Eleven
    // groups get the row for 12: two columns at 0.5, or three at 0.6 when wide. From 20 on the
    // last line applies.
    for (const auto& grid : grids)
        if (count <= grid.upTo)
            return wide ? grid.wide : grid.narrow;
    return wide ? Grid{4, 0.5f} : Grid{3, 0.42f};
}

ofPoint GroupArranger::getCell(const Grid& grid) const
{
    return {std::trunc(groupSize.x * grid.scale), std::trunc(groupSize.y * grid.scale)};
}

// Column by column; the last one may be shorter.
GroupScene::Overview GroupArranger::arrangeColumns(const Grid& grid, float left) const
{
    const ofPoint cell = getCell(grid);
    const int count = static_cast<int>(groups.size());
    // Rounded up. Eleven groups in three columns make four rows; without groups it is 0, but then
    // the loop that divides by it doesn't run.
    const int rows = (count + grid.columns - 1) / grid.columns;

    GroupScene::Overview overview;
    for (int i = 0; i < count; ++i)
    {
        // Group 9 of those eleven falls into column 2, which holds min(4, 11 - 8) = 3 groups and
        // is centred for three.
        const int column = i / rows, inColumn = std::min(rows, count - column * rows);
        const float top = centreIn(field.y, field.height, inColumn * cell.y);
        overview[groups[i]].rect = {left + column * cell.x, top + i % rows * cell.y, cell.x, cell.y};
    }
    return overview;
}

GroupScene::Overview GroupArranger::arrangeAll() const
{
    const Grid grid = chooseGrid(groups.size(), true);
    return arrangeColumns(grid, centreIn(field.x, field.width, grid.columns * getCell(grid).x));
}

GroupScene::Overview GroupArranger::arrangeBeside(Side side) const
{
    const Grid grid = chooseGrid(groups.size(), false);
    const float width = grid.columns * getCell(grid).x;
    // Flush with the outer edge of the field on that side.
    return arrangeColumns(grid, side == LeftSide ? field.x : field.x + field.width - width);
}

GroupScene::Overview GroupArranger::arrangeOutside(const Rects& known) const
{
    const Grid grid = chooseGrid(groups.size(), true);
    const float width = getCell(grid).x;
    // The integer division gives the columns that the first half needs: two for three columns, so
    // that they end at the left edge of the window.
    const float left = screen.x - (grid.columns + 1) / 2 * width, right = screen.x + screen.width;

    GroupScene::Overview overview = arrangeColumns(grid, 0);
    const size_t half = (groups.size() + 1) / 2;
    // Where the second half begins in the unshifted grid; subtracting it puts that column right at
    // the right edge. The check matters for a single group, which has no second half to look up.
    const float secondHalf = half < groups.size() ? overview[groups[half]].rect.x : 0;
    for (size_t i = 0; i < groups.size(); ++i)
    {
        ofRectangle& rect = overview[groups[i]].rect;
        rect.x += i < half ? left : right - secondHalf;
        // A known rectangle replaces the computed one altogether, size included.
        if (const auto start = known.find(groups[i]); start != known.end())
            rect = start->second;
    }
    return overview;
}

GroupScene::Overview GroupArranger::arrangeAround(Side side, const std::string& group, const ofRectangle& header) const
{
    GroupScene::Overview overview = arrangeBeside(side);
    for (auto& [name, place] : overview)
    {
        if (name == group)
        {
            place.rect = header;
            continue;
        }
        // The others go two cells outwards while they fade, away from the middle of the field.
        place.rect.x += (side == LeftSide ? -2 : 2) * place.rect.width;
        place.alpha = 0;
    }
    return overview;
}

// Six elements stand in a column beside the picture of their group, two more above it and two below.
PanelScene GroupArranger::arrangePanel(Side side, const std::string& group,
                                       const std::vector<std::string>& elements) const
{
    const float width = elementSize.x, height = elementSize.y;
    const int inColumn = 6, firstBelow = 4;
    const int count = static_cast<int>(elements.size());
    const float columnHeight = height * std::min(count, inColumn);
    // Centred for at most six elements, since further ones stand beside the column and don't make
    // it higher.
    const float top = centreIn(field.y, field.height, columnHeight);
    const float edge = side == LeftSide ? field.x : field.x + field.width - width;
    const float column = side == LeftSide ? edge + width : edge - width;

    PanelScene panel;
    panel.group = group;
    const float headerEdge = side == LeftSide ? field.x : field.x + field.width;
    // Twice as large as an element and centred on the edge of the field, so half of it lies
    // beyond. With six elements it covers rows 2 and 3 of the edge column.
    panel.header.rect = {headerEdge - width, top + (columnHeight - 2 * height) / 2, 2 * width, 2 * height};
    for (int i = 0; i < count; ++i)
    {
        const int further = i - inColumn;
        const float x = further < 0 ? column : edge;
        // Elements 6 and 7 take rows 0 and 1 at the edge, 8 and 9 take rows 4 and 5, which leaves
        // rows 2 and 3 to the picture.
        const int row = further < 0 ? i : further < 2 ? further : further - 2 + firstBelow;
        panel.elements.push_back({elements[i], {{x, top + row * height, width, height}}});
    }
    return panel;
}

// Works on its own copy of the scene. Number and order of the elements stay the same, as
// GroupPanel::place() needs them to match by index.
PanelScene GroupArranger::moveOut(PanelScene panel, Side side)
{
    ofRectangle& header = panel.header.rect;
    header.x += side == LeftSide ? -header.width : header.width;
    panel.header.alpha = 0;
    for (auto& [name, place] : panel.elements)
        place.scale = place.alpha = 0;
    return panel;
}
