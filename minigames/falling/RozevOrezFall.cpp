// The queue of next elements, and the one that falls: how it comes and lands, and which tiles wait for it.
#include "core/Random.h"
#include "media/graphic/Effectors.h"
#include "media/sound/SoundManager.h"
#include "minigames/falling/RozevOrez.h"

#include <algorithm>
#include <utility>

// The queue

void RozevOrez::refillQueue()
{
    std::vector<std::string> candidates = progress.usefulElements;
    std::erase_if(candidates,
                  [this](const std::string& name)
                  {
                      return !progress.book.isAllowed(name) || std::ranges::count(nextElements, name) > 0 ||
                             (fallingTile.get() && fallingTile.get()->getName() == name);
                  });
    if (const std::string next = chooseNextElement(candidates); !next.empty())
        nextElements.push_back(next);
    updateSlots();
}

void RozevOrez::swapFallingElement()
{
    if (!fallingTile.get() || nextElements.empty())
        return;
    const std::string former = std::exchange(nextElements.front(), fallingTile.get()->getName());
    fallingTile.setElement(findElement(former));
    sendSlotEvent(queueLength - 1, nextElements.front());
}

// A new tile

Cell RozevOrez::chooseSpawnCell() const
{
    constexpr int usualColumn = 3, lowSpace = 3;
    std::vector<int> space;
    for (int column = 0; column < grid.width; ++column)
        space.push_back(grid.countFree(column));
    const auto [smallest, largest] = std::ranges::minmax(space);
    if (smallest >= lowSpace)
        return {0, randomIndex(grid.width)};

    // Without any space, one where a reaction is nearly over still saves the game.
    std::vector<int> columns;
    for (int column = 0; column < grid.width; ++column)
        if (space[column] == largest && !grid.getTile({0, column}))
            columns.push_back(column);
    return {0, columns.empty() ? usualColumn : columns[randomIndex(columns.size())]};
}

void RozevOrez::spawnNextElement()
{
    if (fallingTile.get())
        return;
    const Cell cell = chooseSpawnCell();
    if (grid.getTile(cell))
        return gameOver();
    if (nextElements.empty())
        return;

    auto tile = std::make_unique<RenderedFallingElement>(findElement(nextElements.front()));
    nextElements.erase(nextElements.begin());
    tile->setPosition(EltsGrid::cellPosition(cell));
    setDisplayWidth(*tile, EltsGrid::tileWidth);
    setDisplayHeight(*tile, EltsGrid::tileHeight);
    tile->addEffector(new graphic::ScaleEffector(0, 0.6f, false, 0.2f, 1, 2));
    tile->addEffector(new graphic::AlphaEffector(0, 0.6f, false, 0, 255));
    refillQueue();
    fallingTile.start(std::move(tile), getCellFallTime());
}

// Falling and landing

float RozevOrez::getCellFallTime() const
{
    constexpr float slowCellFallTime = 3.5f, fastCellFallTime = 1.2f;
    return lerpDifficulty(slowCellFallTime, fastCellFallTime);
}

void RozevOrez::land(const Cell& cell)
{
    fallingTile.land(cell);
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
    hintClock = 0;

    std::vector<Cell> cells =
        grid.findTilesNear(fallingTile.getCell(), lerpDifficultyInt(hintRadiusFrom, hintRadiusTo));
    std::erase_if(cells,
                  [this](const Cell& cell)
                  {
                      const RenderedFallingElement* tile = grid.getTile(cell);
                      return tile->busyTime > 0 || !progress.book.isAllowed(tile->getName()) ||
                             !progress.book.findReaction(fallingTile.get()->getName(), tile->getName()) ||
                             !grid.hasLandingSpotBeside(cell);
                  });
    const auto isCalm = [this](const Cell& cell) { return grid.getTile(cell)->areEffectorsFinished(); };
    if (!cells.empty() && std::ranges::all_of(cells, isCalm))
        effects.hintTile(*grid.getTile(cells[randomIndex(cells.size())]));
}

float RozevOrez::lerpDifficulty(float from, float to) const
{
    return std::clamp(from + (to - from) * difficulty, std::min(from, to), std::max(from, to));
}

int RozevOrez::lerpDifficultyInt(int from, int to) const
{
    return std::clamp(from + static_cast<int>((to - from) * difficulty), std::min(from, to), std::max(from, to));
}
