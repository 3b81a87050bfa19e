/*
 * Stateless curves that Effector::modifierByName hands out as function pointers.
 */
#include "ui/animation/Easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

float easeLinear(float t)
{
    return t;
}

float easeSinExpand(float t)
{
    return static_cast<float>(1 - std::cos(t * (std::numbers::pi / 2)));
}

float easeFullArc(float t)
{
    return static_cast<float>((1 - std::cos(t * std::numbers::pi)) * 0.5);
}

float easeSinDiminish(float t)
{
    return static_cast<float>(std::sin(t * (std::numbers::pi / 2)));
}

float easeBounce(float t)
{
    const float arrival = 0.1f;
    if (t <= arrival)
        return static_cast<float>(std::sqrt(t * (1 / double(arrival))));

    // After the arrival two full sine swings fade out around 1: t = 0.2 gives swing 0.111 and a
    // value of about 1.263.
    const double swing = (t - arrival) / (1 - double(arrival));
    return static_cast<float>(1 + 0.3 * (1 - swing) * std::sin(swing * 2 * 2 * std::numbers::pi));
}

float easeCosineRange(float t, float from, float to)
{
    // Past 1 the angle stays at its end; equal cosines would divide by zero.
    const float angle = from + (to - from) * std::min(t, 1.0f);
    return (std::cos(angle) - std::cos(from)) / (std::cos(to) - std::cos(from));
}
