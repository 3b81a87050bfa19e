#pragma once

#include "core/Geometry.h"
#include "planet/view/PlanetControllerComponent.h"

// Moves the planet's centre to points of the screen, and keeps it near the middle.
class PlanetMover : public PlanetControllerComponent
{
public:
    enum Easing
    {
        Linear = 0,
        SquareRoot = 1,
        Square = 2,
        Sine = 3
    };

    void bind(PlanetControl* owner) override;
    void update(double elapsedMs) override;
    bool isActive() const override { return current.active || pending.active; }

    void moveTo(double milliseconds, const ofPoint& point, Easing easing);    // in place of a move that runs
    void moveBy(const ofPoint& offset, double milliseconds);
    void moveToLocal(const ofPoint& point,
                     double milliseconds);    // away from the middle as that place from the centre
    void centre(float seconds);
    void settle(float seconds);    // back to where it may stay; after a move that runs
    float maxDistance() const;     // from the middle, where it may stay

private:
    struct Transition
    {
        ofPoint from, to;
        float duration = 0;    // seconds
        float progress = 0;
        Easing easing = Linear;
        bool active = false;
    };
    ofPoint clampTarget() const;
    void place(const ofPoint& centre);

    Transition current, pending;
};
