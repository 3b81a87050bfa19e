/*
 * Interpolates an angle over time: start sets both ends and a rate, and step takes the
 * milliseconds that have passed since the last call.
 */
#include "planet/view/PlanetTurn.h"

#include "core/Geometry.h"

#include <algorithm>

void PlanetTurn::start(float from, float to, double milliseconds, bool withInertia)
{
    startAngle = from;
    targetAngle = to;
    inertia = withInertia;
    progress = 0;
    duration = static_cast<float>(milliseconds / 1000);
    rate = duration > 0 ? 1 / duration : 0;
}

float PlanetTurn::step(double elapsedMs)
{
    const float seconds = static_cast<float>(elapsedMs / 1000);
    progress += seconds * rate;
    if (inertia)
    {
        rate -= rate * (progress / duration) * seconds;
        // The raw difference counts here, so a span may exceed 360.
        const float angle = startAngle + (targetAngle - startAngle) * progress / duration;
        if (progress >= duration)
            stop();
        return normalizeAngle(angle);
    }

    progress = std::min(progress, 1.0f);
    if (progress >= 1)
    {
        stop();
        return normalizeAngle(targetAngle);
    }
    // Mixing directions instead of numbers takes the short way: half way from 350 to 10 points to
    // 0, not 180.
    return normalizeAngle(vectorAngle(lerpPoint(vectorFromAngle(startAngle), vectorFromAngle(targetAngle), progress)));
}
