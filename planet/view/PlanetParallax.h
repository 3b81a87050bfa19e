#pragma once

#include "planet/view/PlanetControl.h"
#include "planet/view/PlanetTurn.h"

// A sky behind the planet, larger than the screen: follows the planet a little as it moves and turns.
// <Image name="parallax_far" offset_factor="0.15" rotate_factor="0.2"/>
class PlanetParallax
{
public:
    explicit PlanetParallax(PlanetControl& control) : control(control) {}
    void bind(Widget* sky);    // null: none
    void rotateBy(float delta, double milliseconds, bool inertia);
    void update(double elapsedMs);

private:
    void place();

    PlanetControl& control;
    Widget* layer = nullptr;
    float offsetFactor = 1, rotateFactor = 1;
    PlanetTurn turn;
};
