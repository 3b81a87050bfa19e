/*
 * Compares the line between two fingers from one move to the next, and keeps the last two turns
 * for the fling on release.
 */
#include "planet/view/PlanetPinch.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

// From the first finger to the second.
static ofPoint spanOf(const TouchMap& touches)
{
    // Needs two touches; move() checks that first.
    return std::next(touches.begin())->second - touches.begin()->second;
}

void PlanetPinch::press(const TouchMap& points)
{
    touches = points;
    sinceMove = 0;
    lastTurn = previousTurn = 0;
}

PlanetPinch::Change PlanetPinch::move(const TouchMap& points)
{
    sinceMove = 0;
    const TouchMap former = std::exchange(touches, points);
    if (former.size() < 2 || points.size() < 2)
        return {};

    const ofPoint before = spanOf(former), now = spanOf(points);
    const float lengthBefore = std::hypot(before.x, before.y), length = std::hypot(now.x, now.y);
    previousTurn = std::exchange(lastTurn, angleBetweenVectors(now, before));
    // Fingers going from 100 to 150 apart zoom by 0.5.
    return {lastTurn, lengthBefore > 0 ? length / lengthBefore - 1 : 0};
}

float PlanetPinch::release()
{
    touches.clear();
    // Resting before letting go weakens the fling: two turns of 5 degrees give 60 at once, but 10
    // after 3 seconds.
    const float seconds = std::clamp(static_cast<float>(sinceMove / 1000), 0.5f, 8.0f);
    return (lastTurn + previousTurn) * 3 / seconds;
}
