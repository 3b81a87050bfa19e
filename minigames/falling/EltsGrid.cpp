/*
 * Keeps the cells of the falling game, with the tiles they own, the tiles on their way in and the
 * time they are blocked. A fall takes two calls: startFall marks the tile and reserves the cell
 * below while the old cell still owns it, and land moves it down. put and takeOut undo
 * reservations that a replaced or removed tile would leave behind. The landing tests and the
 * choice of a spawn cell build on isFree, while the searches spread through cells without a tile.
 */
#include "minigames/falling/EltsGrid.h"

#include "core/Random.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

EltsGrid::EltsGrid()
{
    initCells();
}

void EltsGrid::resetCells()
{
    for (auto& row : rows)
        for (GridElement& element : row)
            element = {};
}

void EltsGrid::initCells()
{
    height = 7;
    width = 6;
    // Rows are filled one by one, as a GridElement owns its tile and cannot be copied from a
    // sample row.
    rows = std::vector<std::vector<GridElement>>(height);
    for (auto& row : rows)
        row = std::vector<GridElement>(width);
}

// Tiles come and go

void EltsGrid::put(const Cell& cell, std::unique_ptr<RenderedFallingElement> tile)
{
    // Destroys the tile that lay here and frees the cell below if that tile was falling into it.
    takeOut(cell);
    if (RenderedFallingElement* late = std::exchange(at(cell).incoming, nullptr))
        late->flags &= ~RenderedFallingElement::Falling;    // its place is taken, so it stays where it was
    at(cell).tile = std::move(tile);
}

std::unique_ptr<RenderedFallingElement> EltsGrid::takeOut(const Cell& cell)
{
    const Cell below = {cell.row + 1, cell.column};
    if (contains(below) && at(below).incoming == getTile(cell))
        at(below).incoming = nullptr;
    return std::move(at(cell).tile);
}

void EltsGrid::startFall(const Cell& cell)
{
    getTile(cell)->flags |= RenderedFallingElement::Falling;
    at({cell.row + 1, cell.column}).incoming = getTile(cell);
}

void EltsGrid::land(const Cell& cell)
{
    // takeOut also clears the reservation in this cell, as it lies below the one the tile leaves.
    at(cell).tile = takeOut({cell.row - 1, cell.column});
    getTile(cell)->flags &= ~RenderedFallingElement::Falling;
}

void EltsGrid::block(const Cell& cell, float seconds)
{
    // A shorter block does not cut a longer one: with 0.5 s left and 0.2 s asked for, it stays 0.5
    // s.
    at(cell).blockTime = std::max(at(cell).blockTime, seconds);
}

// What lies where

bool EltsGrid::containsTile(const RenderedFallingElement* tile) const
{
    bool found = false;
    // Addresses are compared, so null is found as soon as one cell is empty.
    forEachCell([&](const Cell& cell) { found |= getTile(cell) == tile; });
    return found;
}

bool EltsGrid::isIncoming(const RenderedFallingElement* tile) const
{
    bool found = false;
    forEachCell([&](const Cell& cell) { found |= at(cell).incoming == tile; });
    return found;
}

bool EltsGrid::isFree(const Cell& cell) const
{
    const GridElement& element = at(cell);
    return !element.tile && !element.incoming && element.blockTime <= 0;
}

bool EltsGrid::isAnyBlocked() const
{
    bool found = false;
    forEachCell([&](const Cell& cell) { found |= at(cell).blockTime > 0; });
    return found;
}

bool EltsGrid::isSupported(const Cell& cell) const
{
    return cell.row == height - 1 || !isFree({cell.row + 1, cell.column});
}

bool EltsGrid::isLandingSpot(const Cell& cell) const
{
    return isFree(cell) && isSupported(cell);
}

bool EltsGrid::isSettled(const Cell& cell) const
{
    const auto isFalling = [](const RenderedFallingElement* tile)
    { return tile && (tile->flags & RenderedFallingElement::Falling); };
    const RenderedFallingElement* tile = getTile(cell);
    if (!tile || tile->busyTime > 0 || isFalling(tile))
        return false;
    // A tile above a falling one is about to lose its support, so it does not count as settled.
    return cell.row == height - 1 || !isFalling(getTile({cell.row + 1, cell.column}));
}

bool EltsGrid::hasLandingSpotBeside(const Cell& cell) const
{
    return std::ranges::any_of(neighbours(cell), [this](const Cell& beside) { return isLandingSpot(beside); });
}

std::vector<Cell> EltsGrid::neighbours(const Cell& cell) const
{
    std::vector<Cell> cells = {{cell.row - 1, cell.column},
                               {cell.row, cell.column + 1},
                               {cell.row + 1, cell.column},
                               {cell.row, cell.column - 1}};
    std::erase_if(cells, [this](const Cell& neighbour) { return !contains(neighbour); });
    return cells;
}

int EltsGrid::countFree(int column) const
{
    int row = 0;
    while (row < height && isFree({row, column}))
        ++row;
    return row;
}

std::vector<Cell> EltsGrid::reachableTiles(const std::vector<Cell>& start) const
{
    return searchTiles(start, {0, 0}, {height - 1, width - 1});
}

std::vector<Cell> EltsGrid::findTilesNear(const Cell& cell, int radius) const
{
    return searchTiles({cell}, {cell.row - radius, cell.column - radius}, {cell.row + radius, cell.column + radius});
}

// The tiles that can be touched on the way from the open cells, the nearest first; from the first to the last cell.
std::vector<Cell> EltsGrid::searchTiles(std::vector<Cell> open, const Cell& first, const Cell& last) const
{
    std::vector<Cell> tiles;
    // char rather than bool, as std::exchange needs a real reference to the element.
    std::vector<char> visited(width * height);
    const auto visit = [&](const Cell& cell) { return std::exchange(visited[cell.row * width + cell.column], 1); };
    // Marks the start cells, so they are not among the results even if they hold tiles.
    std::ranges::for_each(open, visit);

    // Goes by index because open grows meanwhile. Cells are handled in the order they were found,
    // which puts the nearest first; a tile is noted but not searched beyond.
    for (size_t i = 0; i < open.size(); ++i)
        for (const Cell& cell : neighbours(open[i]))
        {
            const bool isInRange = cell.row >= first.row && cell.row <= last.row && cell.column >= first.column &&
                                   cell.column <= last.column;
            if (isInRange && !visit(cell))
                (getTile(cell) ? tiles : open).push_back(cell);
        }
    return tiles;
}

Cell EltsGrid::chooseSpawnCell() const
{
    constexpr int usualColumn = 3, lowSpace = 3;
    std::vector<int> space;
    for (int column = 0; column < width; ++column)
        space.push_back(countFree(column));
    const auto [smallest, largest] = std::ranges::minmax(space);
    if (smallest >= lowSpace)
        return {0, randomIndex(width)};

    // Without any space, one where a reaction is nearly over still saves the game.
    std::vector<int> columns;
    // With space 4, 2, 5, 5, 3, 1 the smallest is under 3, so column 2 or 3 is picked. The check
    // for a tile matters when the largest space is 0: a top cell that is merely blocked still
    // qualifies.
    for (int column = 0; column < width; ++column)
        if (space[column] == largest && !getTile({0, column}))
            columns.push_back(column);
    return {0, columns.empty() ? usualColumn : pickRandom(columns)};
}

// Places

ofPoint EltsGrid::cellPosition(const Cell& cell)
{
    // Cells are 52 apart, 64 less the overlap of 12, so row 1, column 2 has its middle at (134,
    // 126).
    return {cell.column * cellWidth + gridOriginX + tileWidth / 2,
            cell.row * cellHeight + gridOriginY + tileHeight / 2};
}

Cell EltsGrid::cellAt(const ofPoint& point) const
{
    // (134, 126) gives 136 / 52 and 84 / 52, cut to column 2 and row 1; clamping brings points
    // outside to the edge.
    return {std::clamp(static_cast<int>((point.y - gridOriginY) / cellHeight), 0, height - 1),
            std::clamp(static_cast<int>((point.x - gridOriginX) / cellWidth), 0, width - 1)};
}
