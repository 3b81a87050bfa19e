#pragma once

#include "minigames/directmatch/Grid.h"
#include "minigames/directmatch/MatchRules.h"
#include "minigames/directmatch/RenderedMatch2Element.h"

#include <cstdint>
#include <string>
#include <vector>

namespace qv_directmatch
{

// The field of the swapping game: tiles at rest, and tiles on their way down, each in the cell that it falls to. Points
// are units of the game's widget.
class MatchField
{
public:
    static constexpr int columns = 6, rows = 7;
    static constexpr int cellWidth = 52, cellHeight = 52;

    explicit MatchField(MatchRules& rules) : rules(rules) {}
    void clear();    // room for a new game

    static ofPoint cellCentre(const Cell& cell);
    static Cell cellFromPoint(int x, int y);    // may lie beyond the right or lower edge
    bool contains(const Cell& cell) const { return fieldGrid.contains(cell); }
    RenderedMatch2Element* getTile(const Cell& cell) const;    // at rest there; null: none
    void settleTile(const Cell& cell);                         // back to its place at once; it forgets its effectors
    TilePointer takeTile(const Cell& cell);                    // settled
    void putTile(const Cell& cell, TilePointer tile);          // in place of any other
    TilePointer makeTile(const std::string& element) const;
    void dropFalling()
    {
        forEachCell([this](const Cell& cell) { fallingGrid.at(cell).tile.reset(); });
    }

    bool isEmptyCell(const Cell& cell) const;
    Cell landingCell(const Cell& cell) const;    // the lowest that is reached straight down
    void applyGravity();
    void refill();              // a new tile falls into every empty cell
    bool landFallingTiles();    // whether any has landed
    bool isAnythingFalling() const;
    void snapMovingTiles();    // all that do not rest, back to their places
    std::vector<Move> findMoves() const;

    std::vector<std::string> getContents() const;    // the elements of all cells, falling ones included; "": none

    void update(float seconds);
    void drawLight();
    void draw();

    void playLandingSound();

    // Columns from the left, each from the top.
    template <class Call> static void forEachCell(Call call)
    {
        for (int column = 0; column < columns; ++column)
            for (int row = 0; row < rows; ++row)
                call(Cell{column, row});
    }

private:
    template <class Call> void forEachTile(Call call);
    void startColumnFall(int column);
    void placeFallingTile(const Cell& cell, TilePointer tile, float delay);
    void startFall(RenderedMatch2Element& tile, const ofPoint& start, const Cell& cell, float delay);
    float fallDelay(const Cell& cell) const;

    MatchRules& rules;
    Grid<GridElementHolder> fieldGrid, fallingGrid;
    int64_t lastLandingSound = 0;
};

}
