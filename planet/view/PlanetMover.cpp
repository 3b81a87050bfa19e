/*
 * Runs one transition at a time in current, with room for a single settling move in pending. The
 * move functions fill these, and update() carries the planet along and starts the pending move
 * once current is done. Positions are those of the planet's centre on the screen.
 */
#include "planet/view/PlanetMover.h"

#include "framework/ScreenMetrics.h"
#include "planet/view/PlanetControl.h"

#include <algorithm>
#include <cmath>

// A progress of 0.25 gives 0.5 for SquareRoot, 0.0625 for Square and about 0.15 for Sine.
static float ease(PlanetMover::Easing easing, float progress)
{
    switch (easing)
    {
    case PlanetMover::SquareRoot:
        return std::sqrt(progress);
    case PlanetMover::Square:
        return progress * progress;
    case PlanetMover::Sine:
        return (std::sin(progress * pi - pi / 2) + 1) / 2;
    default:
        return progress;
    }
}

void PlanetMover::bind(PlanetControl* owner)
{
    PlanetControllerComponent::bind(owner);
    current.active = pending.active = false;
    centre(0);
}

void PlanetMover::place(const ofPoint& centre)
{
    Widget* const planet = control->getPlanet();
    planet->setPosition(centre - planet->getBounds().getCenter());
}

void PlanetMover::moveTo(double milliseconds, const ofPoint& point, Easing easing)
{
    if (!control || !control->getPlanet())
        return;
    const float seconds = static_cast<float>(milliseconds / 1000);
    // Zero time places the planet at once. A pending settle is kept and still follows.
    current = {control->getCentre(), point, seconds, 0, easing, seconds != 0};
    if (!current.active)
        place(point);
}

void PlanetMover::moveBy(const ofPoint& offset, double milliseconds)
{
    if (control && control->getPlanet())
        moveTo(milliseconds, control->getCentre() + offset, Linear);
}

void PlanetMover::moveToLocal(const ofPoint& point, double milliseconds)
{
    if (control && control->getPlanet())
        moveTo(milliseconds,
               control->getViewRect().getCenter() + (point - control->getPlanet()->getBounds().getCenter()), Sine);
}

void PlanetMover::centre(float seconds)
{
    if (control)
        moveTo(seconds * 1000, control->getViewRect().getCenter(), Sine);
}

void PlanetMover::settle(float seconds)
{
    if (!control || !control->getPlanet())
        return;
    // While a move runs, both ends noted here are provisional; update() takes them afresh when the
    // turn comes.
    Transition& next = current.active ? pending : current;
    next = {control->getCentre(), clampTarget(), seconds, 0, Sine, true};
}

ofPoint PlanetMover::clampTarget() const
{
    const ofPoint centre = control->getCentre(), view = control->getViewRect().getCenter(), away = centre - view;
    // With a limit of 300, a centre 400 below the middle is brought back to 300 below it, in the
    // same direction.
    return std::hypot(away.x, away.y) > maxDistance() ? view + normalizeVector(away) * maxDistance() : centre;
}

float PlanetMover::maxDistance() const
{
    const Widget* const planet = control ? control->getPlanet() : nullptr;
    if (!planet)
        return 0;
    const ScreenMetrics& metrics = ScreenMetrics::instance();
    const float shorterSide = std::min(metrics.designWidth, metrics.designHeight);
    // Grows with the zoom: a width of 1000 and a shorter side of 600 allow 500 at scale 1 and 1000
    // at scale 2.
    return (0.4f * planet->getBounds().width + shorterSide) * 0.5f * planet->transform.getScale().x;
}

void PlanetMover::update(double elapsedMs)
{
    if (!control || !control->getPlanet())
        return;
    if (!current.active && pending.active)
    {
        current = {control->getCentre(), clampTarget(), pending.duration, 0, pending.easing, true};
        pending.active = false;
    }
    if (!current.active)
        return;

    // settle(0) gets here with no duration; it finishes in this step instead of dividing by zero.
    current.progress =
        current.duration > 0 ? current.progress + static_cast<float>(elapsedMs / 1000) / current.duration : 1;
    current.active = current.progress < 1;
    place(current.active ? lerpPoint(current.from, current.to, ease(current.easing, current.progress)) : current.to);
}
