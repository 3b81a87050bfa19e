/*
 * Hands binding and frame updates on to three motions, which all act on the one planet widget.
 */
#include "planet/view/PlanetControl.h"

#include "framework/ScreenMetrics.h"

void PlanetControl::bind(PlanetWidget* widget)
{
    // Must come first: the motions' bind() already reads the planet through getPlanet().
    planet = widget;
    mover.bind(this);
    scaler.bind(this);
    rotate.bind(this);
}

void PlanetControl::update(double elapsedMs)
{
    mover.update(elapsedMs);
    scaler.update(elapsedMs);
    rotate.update(elapsedMs);
}

ofRectangle PlanetControl::getViewRect() const
{
    return ScreenMetrics::instance().getDesignRect();
}

ofPoint PlanetControl::offsetFromHome() const
{
    if (!planet || !planet->getParent())
        return {};
    return getCentre() - planet->getParent()->getBounds().getCenter();
}
