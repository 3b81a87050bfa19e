#pragma once

#include "planet/view/PlanetControllerComponent.h"
#include "planet/view/PlanetTurn.h"

// Turns the planet about its centre.
class PlanetRotate : public PlanetControllerComponent
{
public:
    void bind(PlanetControl* owner) override;
    void update(double elapsedMs) override;
    bool isActive() const override { return turn.isActive(); }

    // With inertia the angle may lie several rounds away; the planet then slows down on the way.
    void rotateTo(float angle, double milliseconds, bool inertia);

private:
    PlanetTurn turn;
};
