/*
 * Places the sky afresh in each update() from the planet's offset, so moves needn't be reported.
 * Turns do: rotateBy() takes them as differences, and update() plays them.
 */
#include "planet/view/PlanetParallax.h"

#include "core/Strings.h"

#include <algorithm>
#include <cmath>

namespace
{
float readFactor(const Widget& widget, const std::string& name)
{
    // A missing factor counts as 1. The upper limit keeps the shift within the spare margin.
    return std::clamp(ofToFloat(getPropertyOr(&widget, name, "1")), 0.0f, 1.0f);
}

// From -1 to 1, as far as the planet is from home.
float getPart(float offset, float farthest)
{
    return farthest > 0 ? std::clamp(offset / farthest, -1.0f, 1.0f) : 0;
}
}

void PlanetParallax::bind(Widget* sky)
{
    layer = sky;
    turn.stop();
    if (!layer)
        return;
    layer->transform.setRotation(45);
    offsetFactor = readFactor(*layer, "offset_factor");
    rotateFactor = readFactor(*layer, "rotate_factor");
}

void PlanetParallax::rotateBy(float delta, double milliseconds, bool inertia)
{
    if (!layer)
        return;
    const float from = normalizeAngle(layer->transform.getRotation()), to = from + rotateFactor * delta;
    turn.start(from, to, milliseconds, inertia);
    // With a turn under way the layer waits at its start for update(); otherwise it takes the end
    // angle at once.
    layer->transform.setRotation(turn.isActive() ? from : normalizeAngle(to));
}

void PlanetParallax::update(double elapsedMs)
{
    if (!layer)
        return;
    place();
    if (turn.isActive())
        layer->transform.setRotation(turn.step(elapsedMs));
}

void PlanetParallax::place()
{
    const ofRectangle view = control.getViewRect();
    // A layer of 1200 on a view of 1000 has 100 to spare: it rests at -100 and, with a factor of
    // 0.15, moves between -115 and -85.
    const float spareX = (layer->getBounds().width - view.width) / 2;
    const float spareY = (layer->getBounds().height - view.height) / 2;
    const ofPoint offset = control.offsetFromHome();
    const float farthest = control.getMover().maxDistance();
    layer->setPositionXY(getPart(offset.x, farthest) * spareX * offsetFactor - spareX,
                         getPart(offset.y, farthest) * spareY * offsetFactor - spareY);
}
