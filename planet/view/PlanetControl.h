#pragma once

#include "planet/view/PlanetMover.h"
#include "planet/view/PlanetRotate.h"
#include "planet/view/PlanetScaler.h"
#include "planet/view/PlanetWidget.h"

// The camera of the planet: moves, scales and turns its widget within the screen.
class PlanetControl
{
public:
    void bind(PlanetWidget* widget);    // the screen appears
    void update(double elapsedMs);
    bool isActive() const { return mover.isActive() || scaler.isActive() || rotate.isActive(); }

    PlanetMover& getMover() { return mover; }
    PlanetScaler& getScaler() { return scaler; }
    PlanetRotate& getRotate() { return rotate; }
    PlanetWidget* getPlanet() const { return planet; }
    ofPoint getCentre() const { return planet->getRect().getCenter(); }    // of the planet, in the screen
    ofRectangle getViewRect() const;
    ofPoint offsetFromHome() const;    // of its centre from the screen's

private:
    PlanetWidget* planet = nullptr;
    PlanetMover mover;
    PlanetScaler scaler;
    PlanetRotate rotate;
};
