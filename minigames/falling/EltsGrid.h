#pragma once

#include "core/Geometry.h"
#include "minigames/falling/RenderedFallingElement.h"

#include <memory>
#include <vector>

struct Cell
{
    int row = 0, column = 0;    // from the top left
    bool operator==(const Cell&) const = default;
};

template <class Element> class Grid
{
public:
    virtual ~Grid() = default;
    void clear()
    {
        rows.clear();
        width = height = 0;
    }
    Element& at(const Cell& cell) { return rows[cell.row][cell.column]; }
    const Element& at(const Cell& cell) const { return rows[cell.row][cell.column]; }
    bool contains(const Cell& cell) const
    {
        return cell.row >= 0 && cell.row < height && cell.column >= 0 && cell.column < width;
    }

    int width = 0, height = 0;

protected:
    std::vector<std::vector<Element>> rows;
};

struct GridElement
{
    std::unique_ptr<RenderedFallingElement> tile;
    RenderedFallingElement* incoming = nullptr;    // lies in the cell above and falls into this one
    float blockTime = 0;                           // seconds; nothing may enter until then
};

// The field of the falling game. Tiles leave and enter cells only here, so that a cell never waits for one that is
// gone.
class EltsGrid : public Grid<GridElement>
{
public:
    static constexpr float tileWidth = 64, tileHeight = 64, tileGapX = -12, tileGapY = -12;
    static constexpr float cellWidth = tileWidth + tileGapX, cellHeight = tileHeight + tileGapY;
    static constexpr float gridOriginX = -2, gridOriginY = 42;

    EltsGrid();
    void resetCells();    // empties them
    void initCells();

    RenderedFallingElement* getTile(const Cell& cell) const { return at(cell).tile.get(); }
    void put(const Cell& cell, std::unique_ptr<RenderedFallingElement> tile);    // in place of the one that lies there
    std::unique_ptr<RenderedFallingElement> takeOut(const Cell& cell);
    void startFall(const Cell& cell);    // reserves the cell below
    void land(const Cell& cell);         // what falls into it has arrived
    void block(const Cell& cell, float seconds);

    bool containsTile(const RenderedFallingElement* tile) const;
    bool isIncoming(const RenderedFallingElement* tile) const;
    bool isFree(const Cell& cell) const;
    bool isAnyBlocked() const;                     // a reaction is under way
    bool isSupported(const Cell& cell) const;      // stands on the bottom or above a cell that is not free
    bool isLandingSpot(const Cell& cell) const;    // a tile put there would rest
    bool isSettled(const Cell& cell) const;        // holds a tile that may react
    bool hasLandingSpotBeside(const Cell& cell) const;

    std::vector<Cell> neighbours(const Cell& cell) const;    // above, right, below, left
    int countFree(int column) const;                         // from the top down to the first cell that is not free
    std::vector<Cell> reachableTiles(const std::vector<Cell>& start) const;    // through cells without a tile
    std::vector<Cell> findTilesNear(const Cell& cell, int radius) const;
    Cell chooseSpawnCell() const;    // on top, where a new tile comes in; a tile lies there when there is no room

    static ofPoint cellPosition(const Cell& cell);    // its middle
    Cell cellAt(const ofPoint& point) const;          // the nearest one

    template <class Call> void forEachCell(Call call) const    // row by row
    {
        for (Cell cell; cell.row < height; ++cell.row)
            for (cell.column = 0; cell.column < width; ++cell.column)
                call(cell);
    }

private:
    std::vector<Cell> searchTiles(std::vector<Cell> open, const Cell& first, const Cell& last) const;
};
