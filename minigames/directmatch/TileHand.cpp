/*
 * Turns pointer input into moves between neighbouring cells. A press starts a gesture, drag reads
 * it without ending it, and release ends it. Taps work apart from that, through the selected cell,
 * which is kept from one tap to the next.
 */
#include "minigames/directmatch/TileHand.h"

#include "minigames/directmatch/TileEffects.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace qv_directmatch
{

static constexpr int tapDistance = 5;

void TileHand::press(int x, int y)
{
    pressed = true;
    pressX = x;
    pressY = y;
}

std::optional<Move> TileHand::drag(int x, int y) const
{
    const Cell from = MatchField::cellFromPoint(pressX, pressY);
    const int dx = x - pressX, dy = y - pressY;
    if (!pressed || !field.contains(from) || std::max(std::abs(dx), std::abs(dy)) <= tapDistance)
        return std::nullopt;

    // On an exact diagonal the vertical way wins.
    const bool sideways = std::abs(dx) > std::abs(dy);
    const Cell way = sideways ? Cell{dx > 0 ? 1 : -1, 0} : Cell{0, dy > 0 ? 1 : -1};
    return Move{from, from + way};
}

bool TileHand::release(int x, int y)
{
    // The exchange ends the press whatever the distance, and a release without a press is no tap.
    return std::exchange(pressed, false) && std::max(std::abs(x - pressX), std::abs(y - pressY)) <= tapDistance;
}

std::optional<Move> TileHand::tap(const Cell& cell)
{
    RenderedMatch2Element* const tile = field.getTile(cell);
    if (!tile)
        return std::nullopt;

    const int distance = std::abs(cell.column - selectedCell.column) + std::abs(cell.row - selectedCell.row);
    // A selected cell outside the field counts as none. The selection stays when a move is
    // returned.
    if (field.contains(selectedCell) && distance == 1)
        return Move{selectedCell, cell};

    deselect();
    selectedCell = cell;
    field.settleTile(cell);
    tile->addEffector(new ShakeEffector());
    tile->glow();
    return std::nullopt;
}

void TileHand::reset()
{
    pressed = false;
    selectedCell = {};
}

void TileHand::deselect()
{
    field.settleTile(std::exchange(selectedCell, {}));
}

}
