/*
 * Moves a zoom level to a target over a given time and turns it into the planet's scale. setLevel
 * fixes the speed and both end scales; update then runs two courses side by side, the scale by
 * elapsed time and the level by speed, until level meets targetLevel.
 */
#include "planet/view/PlanetScaler.h"

#include "planet/view/PlanetControl.h"

#include <algorithm>
#include <cmath>

float PlanetScaler::scaleForLevel(float level)
{
    const float clamped = std::clamp(level, -1.0f, 1.0f);
    // The two slopes meet at scale 1: level -1 gives 0.75, 0 gives 1 and 1 gives 1.75.
    return 1 + clamped * (clamped < 0 ? 0.25f : 0.75f);
}

void PlanetScaler::setLevel(double milliseconds, float newLevel)
{
    targetLevel = std::clamp(newLevel, -1.0f, 1.0f);
    if (milliseconds <= 0 || level == targetLevel)
    {
        const bool isChange = level != newLevel;
        level = targetLevel;
        levelSpeed = 0;
        if (isChange)
            applyLevel();
        return;
    }
    levelSpeed = std::abs(targetLevel - level) / static_cast<float>(milliseconds / 1000);
    startScale = scaleForLevel(level);
    endScale = scaleForLevel(targetLevel);
    duration = milliseconds;
    elapsed = 0;
}

void PlanetScaler::applyLevel()
{
    scalePlanet(scaleForLevel(level));
}

// As it grows or shrinks it stays where it may be.
void PlanetScaler::scalePlanet(float scale)
{
    if (!control || !control->getPlanet())
        return;
    control->getPlanet()->setScale(scale);
    control->getMover().settle(0);
}

void PlanetScaler::update(double elapsedMs)
{
    if (!isActive())
        return;
    elapsed += elapsedMs;
    const float part = static_cast<float>(std::clamp(elapsed / duration, 0.0, 1.0));
    scalePlanet(std::lerp(startScale, endScale, part));

    const float left = targetLevel - level;
    const float step = std::copysign(levelSpeed * static_cast<float>(elapsedMs / 1000), left);
    // The last step lands exactly on targetLevel, as isActive compares the two for equality.
    level = std::abs(left) > std::abs(step) ? level + step : targetLevel;
}
