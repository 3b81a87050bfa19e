// How the player steers the falling tile, and how tiles without support fall by themselves.
#include "media/sound/SoundManager.h"
#include "minigames/falling/RozevOrez.h"

#include <cmath>
#include <utility>

bool RozevOrez::touchDown(const ofPoint& point)
{
    if (Widget::touchDown(point))
        return true;
    const ofPoint place = toLocal(point);
    const bool isForUs = getBounds().inside(place) || tutorial.isShowing();    // its messages reach beyond the field
    return isForUs && pressAt(place.x, place.y);
}

bool RozevOrez::touchMoved(const ofPoint& point)
{
    const bool taken = Widget::touchMoved(point);
    const ofPoint place = toLocal(point);
    return dragTo(place.x, place.y) || taken;
}

bool RozevOrez::touchUp(const ofPoint& point)
{
    const bool taken = Widget::touchUp(point);
    const ofPoint place = toLocal(point);
    return releaseAt(place.x, place.y) || taken;
}

bool RozevOrez::pressAt(int x, int y)
{
    pressed = true;
    pressX = x;
    pressY = y;
    if (pauseCount > 0)
        return phase == Playing && tutorial.isShowing();
    if (phase == Playing && fallingTile)
    {
        lastY = trailY = y;
        dragTime = 0;
        grabX = static_cast<int>(fallingTile->position.x);
        grabY = static_cast<int>(fallingTile->position.y);
        dragging = true;
    }
    return true;
}

bool RozevOrez::dragTo(int x, int y)
{
    constexpr float dragGlide = 900;
    if (pauseCount > 0 || !fallingTile || !dragging)
        return false;
    lastY = y;
    if (std::abs(lastY - trailY) >= EltsGrid::cellHeight)
    {
        dropFallingTile();
        return true;
    }

    moveFallingTile({static_cast<float>(x + grabX - pressX), static_cast<float>(y + grabY - pressY)}, dragGlide);
    return false;
}

void RozevOrez::dropFallingTile()
{
    constexpr float dropGlide = 3000;
    Cell cell = grid.cellAt(fallingTile->position);
    while (cell.row + 1 < grid.height && grid.isFree({cell.row + 1, cell.column}))
        ++cell.row;
    const ofPoint place = EltsGrid::cellPosition(cell);
    effects.showFallTrace(*fallingTile, place.y + EltsGrid::tileHeight / 2);

    aimTile = nullptr;
    ++hardDrops.now;
    if (!moveFallingTile(place, dropGlide))
        playSoundIfEnabled("move");
    fallClock = cellFallTime;    // lands in the next frame
    dragging = false;
}

bool RozevOrez::moveFallingTile(const ofPoint& point, float speed)
{
    const Cell from = grid.cellAt(fallingTile->position), wanted = grid.cellAt(point);
    Cell cell = from;
    const int step = wanted.column > cell.column ? 1 : -1;
    while (cell.column != wanted.column && grid.isFree({cell.row, cell.column + step}))
        cell.column += step;
    while (cell.row < wanted.row && grid.isFree({cell.row + 1, cell.column}))
        ++cell.row;

    if (cell != from)
    {
        ofPoint place = EltsGrid::cellPosition(cell);
        if (cell.row == from.row)
            place.y = fallingTile->position.y;
        else
            fallClock = fallStep = 0;
        fallingTile->glideTo(place, speed);
    }
    if (wanted.row > from.row && grid.isSupported(cell))
        fallClock = cellFallTime;    // lands in the next frame; one that only slides over others has its time
    updateAim();
    return cell == from;
}

bool RozevOrez::releaseAt(int x, int y)
{
    constexpr float tapTime = 0.3f, tapDistance = 15;
    const bool wasPressed = std::exchange(pressed, false);
    if (!wasPressed || phase != Playing || tutorialTouch(x, y))
        return true;
    if (pauseCount == 0 && fallingTile && std::exchange(dragging, false) && dragTime <= tapTime &&
        std::hypot(x - pressX, y - pressY) < tapDistance)
        swapFallingElement();
    return true;
}

bool RozevOrez::tutorialTouch(int x, int y)
{
    if (!tutorial.touch(x, y))
        return false;
    if (!tutorial.isShowing())
    {
        resume();
        spawnNextElement();
    }
    return true;
}

// What tiles do by themselves

void RozevOrez::updateGrid(float seconds)
{
    for (Cell cell = {grid.height - 1, 0}; cell.row >= 0; --cell.row)
        for (cell.column = 0; cell.column < grid.width; ++cell.column)
        {
            float& blockTime = grid.at(cell).blockTime;
            blockTime = std::max(blockTime - seconds, 0.0f);
            startFallIfUnsupported(cell);
        }
    grid.forEachCell(
        [&](const Cell& cell)
        {
            if (grid.getTile(cell))
                updateTile(cell, seconds);
        });
}

void RozevOrez::updateTile(const Cell& cell, float seconds)
{
    RenderedFallingElement& tile = *grid.getTile(cell);
    tile.update(seconds);
    if (tile.flags & RenderedFallingElement::Falling)
        return fall(cell, seconds);

    if (const ofPoint place = EltsGrid::cellPosition(cell); tile.position != place && tile.areEffectorsFinished())
        tile.setPosition(place);
    if (tile.flags & RenderedFallingElement::Replaced)
        updateReplacedTile(cell);
}

void RozevOrez::fall(const Cell& cell, float seconds)
{
    constexpr float dropSpeed = 150, dropGlide = 240;    // together they take a tile evenly through several cells
    RenderedFallingElement& tile = *grid.getTile(cell);
    const Cell below = {cell.row + 1, cell.column};
    const ofPoint place = EltsGrid::cellPosition(below);
    const ofPoint next = {tile.position.x, std::min(tile.position.y + dropSpeed * seconds, place.y)};
    if (grid.cellAt(next) != below)
        return tile.setPosition(next);

    grid.land(below);
    tile.glideTo(place, dropGlide);
    if (startFallIfUnsupported(below))
        resolveLanding(below);
}

// The result of a reaction waits for a while. Then it reacts again, stays, or goes when nothing can be made of it.
void RozevOrez::updateReplacedTile(const Cell& cell)
{
    constexpr float waitTime = 1.5f, vanishTime = 0.4f;
    RenderedFallingElement& tile = *grid.getTile(cell);
    if (tile.replacedTime <= waitTime || resolveLanding(cell) != Nothing || !tile.areEffectorsFinished())
        return;

    tile.flags &= ~RenderedFallingElement::Replaced;
    if (!progress.book.hasNoPartners(tile.getName()))
        return FallingEffects::settleReplacedTile(tile);
    FallingEffects::vanishFinalTile(tile);
    effects.add(grid.takeOut(cell));
    grid.block(cell, vanishTime);
}

bool RozevOrez::startFallIfUnsupported(const Cell& cell)
{
    RenderedFallingElement* tile = grid.getTile(cell);
    if (!tile || (tile->flags & RenderedFallingElement::Falling) || tile->busyTime > 0 || grid.isSupported(cell))
        return true;
    if (fallingTile && grid.cellAt(fallingTile->position) == Cell{cell.row + 1, cell.column})
        return true;    // the player's tile goes first
    if (!(tile->flags & RenderedFallingElement::Replaced))
        tile->finishEffectors();
    grid.startFall(cell);
    return false;
}
