/*
 * Works out the difficulty anew in each update from playing time, finds, hard drops and free
 * space, and maps it onto whatever range a caller gives. Hard drops count once their five seconds
 * are over.
 */
#include "minigames/falling/Pace.h"

#include "minigames/falling/EltsGrid.h"
#include "minigames/falling/FallingProgress.h"

#include <algorithm>

void Pace::startLevel()
{
    hardDrops = {};
    difficulty = computeDifficulty();
}

void Pace::update(float seconds)
{
    constexpr float hardDropWindow = 5;
    hardDropClock += seconds;
    if (hardDropClock >= hardDropWindow)
    {
        hardDropClock = 0;
        // The finished stretch replaces the one before, so old drops stop counting.
        hardDrops = {0, hardDrops.now};
    }
    difficulty = computeDifficulty();
}

float Pace::computeDifficulty() const
{
    constexpr float longTime = 180, dropWeight = 0.4f;
    const RozevOrezLevel* level = progress.currentLevel();
    if (!level)
        return 0;
    int free = 0;
    for (int column = 0; column < grid.width; ++column)
        free += grid.countFree(column);
    const float time = std::min(progress.playedTime / longTime, 1.0f);
    const float found = static_cast<float>(progress.openedCount) / std::max(level->target, 1);
    const float space = static_cast<float>(free) / (grid.width * grid.height);
    // For example, parts of 0.5, 0.5, 0.4 for one hard drop, and 0.5 average 0.475, unless the
    // level's maximum is lower.
    return std::min((time + found + hardDrops.before * dropWeight + space) / 4, level->maxDifficulty);
}

float Pace::lerpDifficulty(float from, float to) const
{
    // The range may run downwards, so the bounds are sorted first.
    return std::clamp(from + (to - from) * difficulty, std::min(from, to), std::max(from, to));
}

int Pace::lerpDifficultyInt(int from, int to) const
{
    return std::clamp(from + static_cast<int>((to - from) * difficulty), std::min(from, to), std::max(from, to));
}
