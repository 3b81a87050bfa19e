/*
 * Moves a wheel from its present angle to a chosen sector and lets a sprung pointer react to the
 * pegs. start fixes target and duration; each step then advances the time by stepMs, turns the
 * wheel and swings the pointer, which goes on during the rest after arrival.
 */
#include "shop/rewards/FortuneSpin.h"

#include "core/Geometry.h"

#include <cmath>

namespace
{
constexpr float halfTurn = pi;
constexpr float sector = halfTurn / 4;
constexpr double restMs = 1000;

// Fast at first, then slower and slower
float spinEase(float from, float to, double progress)
{
    // Goes from 0 to 1 with the progress, but early: after a quarter of the time about two thirds
    // of the way are done.
    const float t = std::pow(static_cast<float>(progress), 0.36f);
    return from + (std::sin((t - 0.5f) * halfTurn) + 1) * 0.5f * (to - from);
}
}

void FortuneSpin::reset()
{
    *this = FortuneSpin();
}

void FortuneSpin::start(int turns, int sectorNumber, float jitter)
{
    running = true;
    arrived = false;
    velocity = 0;
    startAngle = previousAngle = angle;
    // Counted from the full turn nearest to the present angle. From 0, three turns and sector 2
    // give 6.5 pi, about 20.4, and last some 4.6 seconds.
    targetAngle = (turns + std::round(startAngle / (2 * halfTurn))) * 2 * halfTurn + sectorNumber * sector + jitter;
    elapsed = 0;
    duration = std::sqrt(std::abs(startAngle - targetAngle)) * 1000 + 100;
}

void FortuneSpin::step()
{
    if (!running)
        return;
    elapsed += stepMs;
    if (!arrived)
        turn();
    else if (elapsed >= duration + restMs)
        running = arrived = false;
    // Needs the angle of the step before, so previousAngle is updated only afterwards.
    swingPointer();
    previousAngle = angle;
}

void FortuneSpin::turn()
{
    arrived = elapsed >= duration;
    angle = arrived ? targetAngle : spinEase(startAngle, targetAngle, elapsed / duration);
}

void FortuneSpin::swingPointer()
{
    const float seconds = static_cast<float>(stepMs / 1000);
    const float furthest = 0.9666439f, nearPeg = halfTurn / 9;
    const float peg = std::fmod(angle + halfTurn / 16, sector);    // how far the pointer is behind the last one
    const float speed = (angle - previousAngle) / seconds;

    float push = -100 * deflection;
    if (std::abs(deflection) < furthest && std::abs(peg) > nearPeg)
    {
        velocity = arrived ? 0 : std::abs(0.4f * speed - velocity);
        if (!arrived)
            deflection = (std::abs(halfTurn / 8 - peg) * 6 - 0.2f) * 0.01f + 0.99f * deflection;
        push = 0;
    }
    velocity += push * seconds;
    deflection += velocity * seconds;
    velocity /= std::pow(1.03f, 0.1f);
}
