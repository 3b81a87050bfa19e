#pragma once

#include "planet/view/PlanetControllerComponent.h"

// Zooms the planet between the whole of it (level -1) and a view from close up (level 1).
class PlanetScaler : public PlanetControllerComponent
{
public:
    static float scaleForLevel(float level);

    void update(double elapsedMs) override;
    bool isActive() const override { return level != targetLevel; }

    void setLevel(double milliseconds, float newLevel);
    float getLevel() const { return level; }

private:
    void applyLevel();
    void scalePlanet(float scale);

    float level = 0, targetLevel = 0;
    float levelSpeed = 0;    // levels a second
    float startScale = 1, endScale = 1;
    double elapsed = 0, duration = 0;
};
