#pragma once

#include "ui/Widget.h"

// Two fingers turn the planet and zoom it, and may fling it round.
class PlanetPinch
{
public:
    struct Change
    {
        float turn = 0;    // degrees
        float zoom = 0;    // levels
    };

    void press(const TouchMap& points);
    Change move(const TouchMap& points);
    float release();    // how far the planet turns on
    void update(double elapsedMs) { sinceMove += elapsedMs; }
    bool isHeld() const { return !touches.empty(); }

private:
    TouchMap touches;
    double sinceMove = 0;
    float lastTurn = 0, previousTurn = 0;
};
