#pragma once

#include "planet/view/PlanetMover.h"
#include "planet/view/PlanetRotate.h"
#include "planet/view/PlanetScaler.h"
#include "ui/Widget.h"

// The camera of the planet: moves, scales and turns its widget within the screen.
class PlanetControl
{
public:
    void bind(Widget* widget);    // the screen appears
    void update(double elapsedMs);
    bool isActive() const { return mover.isActive() || scaler.isActive() || rotate.isActive(); }

    PlanetMover& getMover() { return mover; }
    PlanetScaler& getScaler() { return scaler; }
    PlanetRotate& getRotate() { return rotate; }
    Widget* getPlanet() const { return planet; }
    ofPoint getCentre() const { return planet->getRect().getCenter(); }    // of the planet, in the screen
    ofRectangle getViewRect() const;
    ofPoint offsetFromHome() const;    // of its centre from the screen's

private:
    Widget* planet = nullptr;
    PlanetMover mover;
    PlanetScaler scaler;
    PlanetRotate rotate;
};
