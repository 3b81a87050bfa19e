/*
 * Moves a falling tile towards the centre of its cell, gaining speed with each step. update()
 * stores the frame's time before the base class runs, because apply() gets no time of its own and
 * needs it for speed and distance.
 */
#include "minigames/directmatch/FallEffector.h"

#include "minigames/directmatch/MatchField.h"
#include "minigames/directmatch/TileEffects.h"

#include <algorithm>

namespace qv_directmatch
{

FallEffector::FallEffector(float delay, MatchField& field, const Cell& cell)
    : graphic::Effector(delay, delay, true), cell(cell), field(&field)
{
}

float FallEffector::getWaitingTime() const
{
    return std::max(start - clock, 0.0f);
}

void FallEffector::update(float seconds)
{
    lastStep = seconds;
    Effector::update(seconds);
}

void FallEffector::apply()
{
    constexpr float acceleration = 50;    // units per frame and second
    constexpr float frames = 60;          // a second
    velocity += lastStep * acceleration;
    const float ground = MatchField::cellCentre(cell).y;
    // From rest, a step of 0.02 seconds brings the velocity to 1 and moves the tile 1.2 units.
    const float y = target->position.y + velocity * lastStep * frames;
    if (ground < y)
        endless = false;    // it has arrived
    target->setPosition({target->position.x, std::min(y, ground)});
}

void FallEffector::onFinish()
{
    graphic::Graphic& tile = *target;
    landingBounce(tile);
    field->playLandingSound();
}

graphic::Effector* FallEffector::clone() const
{
    return new FallEffector(*this);
}

}
