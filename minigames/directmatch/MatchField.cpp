/*
 * Keeps the tiles in two grids: one for tiles at rest, one for falling tiles, stored under the
 * cell they will reach rather than where they are seen. applyGravity() and refill() put tiles into
 * the falling grid with a FallEffector, update() runs them, and landFallingTiles() hands finished
 * ones to the resting grid. A falling tile thus reserves its destination, so isEmptyCell() looks
 * at both grids. Gravity belongs before refill(), or new tiles would take the gaps that older ones
 * are to fall into.
 */
#include "minigames/directmatch/MatchField.h"

#include "core/Clock.h"
#include "media/sound/SoundManager.h"
#include "minigames/directmatch/FallEffector.h"
#include "minigames/directmatch/TileEffects.h"

#include <algorithm>

namespace qv_directmatch
{

namespace
{

constexpr struct
{
    int x, y;
} fieldOrigin = {4, 35};    // units of the widget
constexpr Cell below = {0, 1};

FallEffector* findFall(const RenderedMatch2Element& tile)
{
    for (graphic::Effector* effector : tile.effectors)
        if (auto* fall = dynamic_cast<FallEffector*>(effector))
            return fall;
    return nullptr;
}

}

void MatchField::clear()
{
    // contains() asks only fieldGrid, yet its answer serves to index both grids, so their sizes
    // must stay equal.
    fieldGrid.resize(columns, rows);
    fallingGrid.resize(columns, rows);
}

// Places

ofPoint MatchField::cellCentre(const Cell& cell)
{
    // Cell {2, 3} has its centre at x = 2 * 52 + 4 + 26 = 134 and y = 3 * 52 + 35 + 26 = 217.
    return {float(cell.column * cellWidth + fieldOrigin.x + cellWidth / 2),
            float(cell.row * cellHeight + fieldOrigin.y + cellHeight / 2)};
}

Cell MatchField::cellFromPoint(int x, int y)
{
    // Division rounds towards zero: without this check x = 3 would give (3 - 4) / 52 = 0 and count
    // as the first column.
    if (x < fieldOrigin.x || y < fieldOrigin.y)
        return {};
    return {(x - fieldOrigin.x) / cellWidth, (y - fieldOrigin.y) / cellHeight};
}

RenderedMatch2Element* MatchField::getTile(const Cell& cell) const
{
    return contains(cell) ? fieldGrid.at(cell).tile.get() : nullptr;
}

void MatchField::settleTile(const Cell& cell)
{
    resetTile(getTile(cell), cellCentre(cell));
}

TilePointer MatchField::takeTile(const Cell& cell)
{
    // The tile leaves at the cell's centre, which is the point from which startColumnFall() lets
    // it drop.
    settleTile(cell);
    return getTile(cell) ? std::move(fieldGrid.at(cell).tile) : nullptr;
}

void MatchField::putTile(const Cell& cell, TilePointer tile)
{
    // A tile still falling towards this cell would otherwise land later and replace the one put
    // here.
    fallingGrid.at(cell).tile.reset();
    fieldGrid.at(cell).tile = std::move(tile);
}

TilePointer MatchField::makeTile(const std::string& element) const
{
    return std::make_unique<RenderedMatch2Element>(rules.getTileElement(element));
}

bool MatchField::isEmptyCell(const Cell& cell) const
{
    return contains(cell) && !fieldGrid.at(cell).tile && !fallingGrid.at(cell).tile;
}

Cell MatchField::landingCell(const Cell& cell) const
{
    Cell lowest = cell;
    // isEmptyCell() is false beyond the field, which ends the walk at the bottom row. The starting
    // cell is not tested, so it may still hold the tile that is to fall.
    while (isEmptyCell(lowest + below))
        lowest = lowest + below;
    return lowest;
}

// Falling

void MatchField::applyGravity()
{
    for (int column = 0; column < columns; ++column)
    {
        bool moved = false;
        // From the bottom up, so that a tile finds the cells below it already vacated: with tiles
        // in rows 3 and 4 above two gaps, row 4 goes to 6, then row 3 to 5.
        for (int row = rows - 1; row >= 0; --row)
        {
            const Cell cell = {column, row};
            if (!getTile(cell) || !isEmptyCell(cell + below))
                continue;
            const Cell destination = landingCell(cell);
            fallingGrid.at(destination).tile = takeTile(cell);
            moved = true;
        }
        if (moved)
            startColumnFall(column);
    }
}

void MatchField::startColumnFall(int column)
{
    // Tiles already under way are sent on together with those just released. Lower ones go first,
    // since landingCell() and fallDelay() of a higher one depend on where they end up.
    for (int row = rows - 1; row >= 0; --row)
    {
        const Cell cell = {column, row};
        TilePointer tile = std::move(fallingGrid.at(cell).tile);
        if (!tile)
            continue;

        const Cell destination = landingCell(cell);
        RenderedMatch2Element& falling = *tile;
        fallingGrid.at(destination).tile = std::move(tile);
        // A tile in mid-fall only gets a new target; a second effector would make it wait and
        // start again.
        if (FallEffector* fall = findFall(falling); fall && !fall->isFinished())
            fall->cell = destination;
        else
            startFall(falling, falling.position, destination, fallDelay(destination));
    }
}

void MatchField::refill()
{
    // Bottom row first and left to right, because a new tile takes its start height from the tile
    // below, and its delay from those below or to the left.
    for (int row = rows - 1; row >= 0; --row)
        for (int column = 0; column < columns; ++column)
            if (const Cell cell = {column, row}; isEmptyCell(cell))
                placeFallingTile(cell, makeTile(rules.chooseTileElement()), fallDelay(cell));
}

void MatchField::placeFallingTile(const Cell& cell, TilePointer tile, float delay)
{
    // Out of sight at -26, or one cell above a falling tile below: an empty column starts its
    // tiles at -26, -78, -130 and so on, which keeps them apart.
    ofPoint start = {cellCentre(cell).x, -cellHeight / 2.0f};
    if (contains(cell + below))
        if (const TilePointer& next = fallingGrid.at(cell + below).tile)
            start.y = std::min(start.y, next->position.y - cellHeight);

    RenderedMatch2Element& falling = *tile;
    fallingGrid.at(cell).tile = std::move(tile);
    startFall(falling, start, cell, delay);
}

void MatchField::startFall(RenderedMatch2Element& tile, const ofPoint& start, const Cell& cell, float delay)
{
    tile.setPosition(start);
    tile.addEffector(new FallEffector(delay, *this, cell));
}

// Seconds: each tile follows the one below it, each column the one to its left, so the field fills as a wave.
float MatchField::fallDelay(const Cell& cell) const
{
    const auto waitingTime = [this](const Cell& other)
    {
        const FallEffector* fall = findFall(*fallingGrid.at(other).tile);
        return fall ? fall->getWaitingTime() : 0;
    };

    // The nearest falling tile below decides; without one, it is the lowest in the nearest column
    // to the left that has any. If that one waits 0.5 s, this one waits 0.75 s.
    for (Cell other = cell + below; contains(other); other = other + below)
        if (fallingGrid.at(other).tile)
            return waitingTime(other) + 0.0625f;
    for (int column = cell.column - 1; column >= 0; --column)
        for (int row = rows - 1; row >= 0; --row)
            if (fallingGrid.at({column, row}).tile)
                return waitingTime({column, row}) + 0.25f;
    return 0;
}

bool MatchField::landFallingTiles()
{
    bool landed = false;
    forEachCell(
        [&](const Cell& cell)
        {
            // A reference into the grid, so that the move below also empties the falling slot.
            TilePointer& tile = fallingGrid.at(cell).tile;
            if (!tile || !tile->areEffectorsFinished())
                return;
            tile->setPosition(cellCentre(cell));
            fieldGrid.at(cell).tile = std::move(tile);
            landed = true;
        });
    return landed;
}

bool MatchField::isAnythingFalling() const
{
    bool falling = false;
    forEachCell([&](const Cell& cell) { falling = falling || fallingGrid.at(cell).tile; });
    return falling;
}

void MatchField::playLandingSound()
{
    constexpr int landingSoundInterval = 100;    // ms: tiles that land together sound once
    const int64_t now = ofGetSystemTime();
    // Measured from the last sound, not the last landing: landings at 1000, 1060 and 1120 ms sound
    // at 1000 and 1120.
    if (now - lastLandingSound < landingSoundInterval)
        return;
    lastLandingSound = now;
    playSoundIfEnabled("element_click");
}

// Moves

void MatchField::snapMovingTiles()
{
    forEachCell(
        [this](const Cell& cell)
        {
            // Falling tiles are left alone, as getTile() sees only the resting grid.
            if (const RenderedMatch2Element* tile = getTile(cell); tile && !tile->areEffectorsFinished())
                settleTile(cell);
        });
}

std::vector<Move> MatchField::findMoves() const
{
    std::vector<Move> moves;
    forEachCell(
        [&](const Cell& cell)
        {
            const RenderedMatch2Element* tile = getTile(cell);
            for (const Cell& direction : neighbourDirections)
                if (const RenderedMatch2Element* neighbour = getTile(cell + direction))
                    if (tile && rules.findReaction(tile->getName(), neighbour->getName()))
                        moves.push_back({cell, cell + direction});
        });
    return moves;
}

std::vector<std::string> MatchField::getContents() const
{
    std::vector<std::string> names;
    forEachCell(
        [&](const Cell& cell)
        {
            // A falling tile takes precedence over a resting one. Names follow forEachCell(), so
            // cell {2, 3} is at index 2 * 7 + 3 = 17.
            const TilePointer& falling = fallingGrid.at(cell).tile;
            const RenderedMatch2Element* tile = falling ? falling.get() : getTile(cell);
            names.push_back(tile ? tile->getName() : "");
        });
    return names;
}

// Frames

template <class Call> void MatchField::forEachTile(Call call)
{
    forEachCell(
        [&](const Cell& cell)
        {
            for (Grid<GridElementHolder>* grid : {&fieldGrid, &fallingGrid})
                if (const TilePointer& tile = grid->at(cell).tile)
                    call(*tile);
        });
}

void MatchField::update(float seconds)
{
    forEachTile([seconds](RenderedMatch2Element& tile) { tile.update(seconds); });
}

void MatchField::drawLight()
{
    forEachTile([](RenderedMatch2Element& tile) { tile.drawLight(); });
}

void MatchField::draw()
{
    forEachTile([](RenderedMatch2Element& tile) { tile.draw(); });
}

}
