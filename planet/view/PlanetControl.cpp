#include "planet/view/PlanetControl.h"

#include "framework/ScreenMetrics.h"

void PlanetControl::bind(PlanetWidget* widget)
{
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
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    return {0, 0, static_cast<float>(metrics.designWidth), static_cast<float>(metrics.designHeight)};
}

ofPoint PlanetControl::offsetFromHome() const
{
    if (!planet || !planet->getParent())
        return {};
    return getCentre() - planet->getParent()->getBounds().getCenter();
}
