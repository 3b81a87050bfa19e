/*
 * Applies the angles of a PlanetTurn to the planet widget, frame by frame, or at once when no turn
 * gets going.
 */
#include "planet/view/PlanetRotate.h"

#include "planet/view/PlanetControl.h"

void PlanetRotate::bind(PlanetControl* owner)
{
    PlanetControllerComponent::bind(owner);
    turn.stop();
    if (owner->getPlanet())
        owner->getPlanet()->transform.setRotation(0);
}

void PlanetRotate::rotateTo(float angle, double milliseconds, bool inertia)
{
    Widget* const planet = control ? control->getPlanet() : nullptr;
    if (!planet)
        return;
    // Brought into one round first, so earlier rounds don't add to the way.
    planet->transform.setRotation(normalizeAngle(planet->transform.getRotation()));
    turn.start(planet->transform.getRotation(), angle, milliseconds, inertia);
    if (!turn.isActive())
        planet->transform.setRotation(normalizeAngle(angle));
}

void PlanetRotate::update(double elapsedMs)
{
    // No null check is needed: rotateTo() starts a turn only with a planet.
    if (turn.isActive())
        control->getPlanet()->transform.setRotation(turn.step(elapsedMs));
}
