// The element that falls: how it comes and lands, and which tiles wait for it.
#include "core/Random.h"
#include "media/graphic/Effectors.h"
#include "media/sound/SoundManager.h"
#include "minigames/falling/RozevOrez.h"

#include <algorithm>

void RozevOrez::spawnNextElement()
{
    if (fallingTile.get())
        return;
    const Cell cell = grid.chooseSpawnCell();
    // Checked before the supply is asked, so a game that ends here uses up no element.
    if (grid.getTile(cell))
        return gameOver();
    const std::string next = supply.takeNext();
    if (next.empty())
        return;

    auto tile = std::make_unique<RenderedFallingElement>(findElement(next));
    tile->setPosition(EltsGrid::cellPosition(cell));
    tile->addEffector(new graphic::ScaleEffector(0, 0.6f, false, 0.2f, 1, 2));
    tile->addEffector(new graphic::AlphaEffector(0, 0.6f, false, 0, 255));
    fallingTile.start(std::move(tile), getCellFallTime());
}

void RozevOrez::swapFallingElement()
{
    // The two trade places: with Fire falling and Water next, Water falls and Fire waits.
    if (fallingTile.get() && !supply.getNextElements().empty())
        fallingTile.setElement(findElement(supply.swapNext(fallingTile.get()->getName())));
}

float RozevOrez::getCellFallTime() const
{
    constexpr float slowCellFallTime = 3.5f, fastCellFallTime = 1.2f;
    return pace.lerpDifficulty(slowCellFallTime, fastCellFallTime);
}

void RozevOrez::land(const Cell& cell)
{
    fallingTile.land(cell);
    // Runs after the tile has been given its cell, as the rules start from there. Once the target
    // is reached no new tile comes.
    rules.resolve(cell);
    if (!progress.isTargetReached())
        spawnNextElement();
    playSoundIfEnabled("element_click");
}

// A tile that would react with the falling one moves from time to time.
void RozevOrez::updateHint(float seconds)
{
    constexpr float hintPeriod = 1.5f;
    constexpr int hintRadiusFrom = 5, hintRadiusTo = 2;
    hintClock += seconds;
    if (hintClock < hintPeriod)
        return;
    // Reset even when no tile qualifies below, so the next search comes 1.5 seconds later and not
    // in the next frame.
    hintClock = 0;

    // Needs a falling tile, whose cell and name the search reads. The radius goes from 5 to 2, so
    // hints come from closer by as the game gets harder.
    std::vector<Cell> cells =
        grid.findTilesNear(fallingTile.getCell(), pace.lerpDifficultyInt(hintRadiusFrom, hintRadiusTo));
    std::erase_if(cells,
                  [this](const Cell& cell)
                  {
                      const RenderedFallingElement* tile = grid.getTile(cell);
                      return tile->busyTime > 0 || !progress.book.isAllowed(tile->getName()) ||
                             !progress.book.findReaction(fallingTile.get()->getName(), tile->getName()) ||
                             !grid.hasLandingSpotBeside(cell);
                  });
    const auto isCalm = [this](const Cell& cell) { return grid.getTile(cell)->areEffectorsFinished(); };
    // all_of is true for an empty list, so pickRandom needs the first test. One candidate still in
    // motion holds the hint back for all.
    if (!cells.empty() && std::ranges::all_of(cells, isCalm))
        effects.hintTile(*grid.getTile(pickRandom(cells)));
}
