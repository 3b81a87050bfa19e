#pragma once

#include "minigames/falling/EltsGrid.h"
#include "minigames/falling/FallingEffects.h"

#include <memory>
#include <optional>
#include <utility>

// The tile that falls into the field, as the player steers it, and the ghost that shows where it would land. There is
// none while the game begins or ends.
class FallingTile
{
public:
    using Tile = FallingEffects::Tile;

    FallingTile(EltsGrid& grid, FallingEffects& effects) : grid(grid), effects(effects) {}

    const RenderedFallingElement* get() const { return tile.get(); }
    bool isIn(const Cell& cell) const { return tile && getCell() == cell; }
    Cell getCell() const { return grid.cellAt(tile->position); }

    void start(Tile newTile, float secondsForCell);    // null: none falls
    void setElement(const RozevOrezElement* element);
    std::pair<Tile, Tile> takeOut();    // itself and its ghost

    // By itself
    std::optional<Cell> fall(float seconds, float secondsForNextCell);    // the cell that it lands in now
    void land(const Cell& cell);                                          // it belongs to the field from now on

    // By the player's hand
    void press(int x, int y);
    bool drag(int x, int y);       // true: a flick has dropped it
    bool release(int x, int y);    // true: it was only a tap
    void followHand(float seconds);

    void update(float seconds);    // of its pictures
    void draw(bool withAim);

private:
    static constexpr float stepGlide = 150;    // how fast its picture follows, a second

    Cell findLandingCell() const;
    void updateAim();
    void drop();
    bool moveTo(const ofPoint& point, float speed);    // whether it has stayed where it was

    EltsGrid& grid;
    FallingEffects& effects;
    Tile tile;
    std::unique_ptr<RenderedFallingElementAim> aim;
    float cellFallTime = 1.5f;
    float fallClock = 0;    // since it entered its cell
    int fallStep = 0;       // in that cell

    bool dragging = false;
    int pressX = 0, pressY = 0;
    int grabX = 0, grabY = 0;    // where the tile was then
    int lastY = 0;
    float trailY = 0;    // follows the pointer, and falls behind in a flick
    float dragTime = 0;
};
