/*
 * Moves the one tile that is falling, by the clock and by the player's hand, together with the aim
 * that shows where it will land. start() takes a tile in; fall() moves it by half cells and
 * returns a cell once it has to stop, which is the one to give to land(), where the grid becomes
 * the owner. Between landing and the next start() there is no tile. Dragging and dropping go
 * through moveTo(), and they bring about a landing by setting fallClock to its end, so that fall()
 * still decides.
 */
#include "minigames/falling/FallingTile.h"

#include "media/graphic/Effectors.h"
#include "media/sound/SoundManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

void FallingTile::start(Tile newTile, float secondsForCell)
{
    fallStep = 0;
    fallClock = 0;
    cellFallTime = secondsForCell;
    tile = std::move(newTile);
    aim = tile ? std::make_unique<RenderedFallingElementAim>(tile->getElement()) : nullptr;
    // A null tile ends the drag; otherwise a drag under way carries on with the new tile.
    dragging &= tile != nullptr;
    updateAim();
}

void FallingTile::setElement(const RozevOrezElement* element)
{
    tile->setElement(element);
    // The aim may be gone while the tile is still there, since drop() removes it.
    if (aim)
        aim->setElement(element);
}

std::pair<FallingTile::Tile, FallingTile::Tile> FallingTile::takeOut()
{
    return {std::move(tile), std::move(aim)};
}

// By itself

std::optional<Cell> FallingTile::fall(float seconds, float secondsForNextCell)
{
    constexpr int stepsPerCell = 2;
    fallClock += seconds;
    // With 1 second for a cell the step is 0 until 0.5, then 1, and 2 from 1.0 on. It is capped,
    // so one long frame moves the tile by a cell at most. cellFallTime must be above zero.
    const int step = std::min(static_cast<int>(fallClock / (cellFallTime / stepsPerCell)), stepsPerCell);
    if (fallClock >= cellFallTime)
    {
        fallClock = 0;
        // A new speed takes effect with the next cell, not in the middle of one.
        cellFallTime = secondsForNextCell;
    }
    if (step == fallStep)
        return std::nullopt;

    const ofPoint place = tile->position;
    const ofPoint next = place + ofPoint{0, (step - fallStep) * EltsGrid::cellHeight / stepsPerCell};
    // Stays at 0 or 1, so a full clock, which gives step 2, always gets past the comparison above.
    fallStep = step % stepsPerCell;

    const auto stopsIn = [this](const Cell& cell) {
        return cell.row == grid.height - 1 || grid.getTile({cell.row + 1, cell.column});
    };
    // Looks at the cell the tile is in and at the one it would enter. If the first that has
    // something beneath it has its centre at or above the next position, the tile lands there; if
    // the centre is still lower, the tile glides on towards it.
    for (const Cell& cell : {grid.cellAt(place), grid.cellAt(next)})
        if (stopsIn(cell))
        {
            if (EltsGrid::cellPosition(cell).y <= next.y)
                return cell;
            break;
        }
    tile->glideTo(next, stepGlide);
    updateAim();
    return std::nullopt;
}

void FallingTile::land(const Cell& cell)
{
    const auto shake = [](RenderedFallingElement& shaken)
    { shaken.addEffector(new graphic::JellyEffector(0, 0.4f, false)); };
    tile->glideTo(EltsGrid::cellPosition(cell), stepGlide);
    shake(*tile);
    if (cell.row + 1 < grid.height)
        if (RenderedFallingElement* below = grid.getTile({cell.row + 1, cell.column});
            below && below->areEffectorsFinished())
            shake(*below);

    effects.add(std::move(aim));
    // The tile now belongs to the grid and the member is null, so anything done to it comes before
    // this.
    grid.put(cell, std::move(tile));
    dragging = false;
}

Cell FallingTile::findLandingCell() const
{
    Cell cell = getCell();
    while (cell.row + 1 < grid.height && grid.isFree({cell.row + 1, cell.column}))
        ++cell.row;
    return cell;
}

void FallingTile::updateAim()
{
    if (!tile || !aim)
        return;
    aim->setPosition(EltsGrid::cellPosition(findLandingCell()));
    // Hidden when it would overlap the tile itself.
    aim->setAimShown(aim->position.y - tile->position.y >= EltsGrid::tileHeight);
}

// By the player's hand

void FallingTile::press(int x, int y)
{
    if (!tile)
        return;
    pressX = x;
    pressY = y;
    lastY = trailY = y;
    dragTime = 0;
    // The tile follows the hand's offset, not its position: pressed at 100 with the tile at 150, a
    // hand at 130 asks for 180.
    grabX = static_cast<int>(tile->position.x);
    grabY = static_cast<int>(tile->position.y);
    dragging = true;
}

bool FallingTile::drag(int x, int y)
{
    constexpr float dragGlide = 900;
    if (!tile || !dragging)
        return false;
    lastY = y;
    // trailY lags behind the hand, so a gap of a whole cell means a quick flick. With cells 42
    // high, a steady hand needs about 300 per second for it. The direction does not matter.
    if (std::abs(lastY - trailY) >= EltsGrid::cellHeight)
    {
        drop();
        return true;
    }
    moveTo({static_cast<float>(x + grabX - pressX), static_cast<float>(y + grabY - pressY)}, dragGlide);
    return false;
}

bool FallingTile::release(int x, int y)
{
    constexpr float tapTime = 0.3f, tapDistance = 15;
    // Dragging ends here even if the touch was too long or too far for a tap. After a flick it is
    // already false, so letting go does not count as a tap.
    return tile && std::exchange(dragging, false) && dragTime <= tapTime &&
           std::hypot(x - pressX, y - pressY) < tapDistance;
}

void FallingTile::followHand(float seconds)
{
    constexpr float flickTime = 0.14f;
    dragTime += seconds;
    // Closes about 11 percent of the gap in a frame of 16 ms. The limit of 1 keeps a long frame
    // from overshooting.
    trailY = std::lerp(trailY, lastY, std::min(seconds / flickTime, 1.0f));
    updateAim();
}

void FallingTile::drop()
{
    constexpr float dropGlide = 3000;
    const ofPoint place = EltsGrid::cellPosition(findLandingCell());
    // The trace starts at the tile's present place, so it comes before the move.
    effects.showFallTrace(*tile, place.y + EltsGrid::tileHeight / 2);
    aim = nullptr;
    if (!moveTo(place, dropGlide))
        playSoundIfEnabled("move");
    // Comes after moveTo(), which may have set the clock to zero.
    fallClock = cellFallTime;    // lands in the next frame
    dragging = false;
}

bool FallingTile::moveTo(const ofPoint& point, float speed)
{
    const Cell from = getCell(), wanted = grid.cellAt(point);
    Cell cell = from;
    const int step = wanted.column > cell.column ? 1 : -1;
    // Goes sideways first and stops before the first occupied cell: from column 2 towards 5, with
    // 4 taken, it ends in 3. Then it goes down, but never up.
    while (cell.column != wanted.column && grid.isFree({cell.row, cell.column + step}))
        cell.column += step;
    while (cell.row < wanted.row && grid.isFree({cell.row + 1, cell.column}))
        ++cell.row;

    if (cell != from)
    {
        ofPoint place = EltsGrid::cellPosition(cell);
        if (cell.row == from.row)
            place.y = tile->position.y;
        else
            fallClock = fallStep = 0;
        tile->glideTo(place, speed);
    }
    if ((cell != from || wanted.row > from.row) && grid.isSupported(cell))
        fallClock = cellFallTime;    // lands in the next frame; a hand that only trembles leaves it its time
    updateAim();
    return cell == from;
}

// Pictures

void FallingTile::update(float seconds)
{
    // The cast gives both pointers one type, which the braced list needs. Either may be null.
    for (graphic::Graphic* picture : {tile.get(), static_cast<RenderedFallingElement*>(aim.get())})
        if (picture)
            picture->update(seconds);
}

void FallingTile::draw(bool withAim)
{
    if (tile)
        tile->draw();
    if (aim && withAim)
        aim->draw();
}
