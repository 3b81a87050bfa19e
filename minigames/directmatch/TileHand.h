#pragma once

#include "minigames/directmatch/MatchField.h"

#include <optional>

namespace qv_directmatch
{

// The player's hand on the field: pulls a tile towards its neighbour, or taps both. Points are those of the field.
class TileHand
{
public:
    explicit TileHand(MatchField& field) : field(field) {}

    void press(int x, int y);
    std::optional<Move> drag(int x, int y) const;
    bool release(int x, int y);                   // whether it was a tap
    std::optional<Move> tap(const Cell& cell);    // a move when its neighbour was tapped before; else selects it
    void deselect();
    bool hasSelected(const Cell& cell) const { return cell == selectedCell; }
    void reset();    // for another field

private:
    MatchField& field;
    bool pressed = false;
    int pressX = 0, pressY = 0;
    Cell selectedCell;
};

}
