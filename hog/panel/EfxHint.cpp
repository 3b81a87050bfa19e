/*
 * Flies particles along a curve from the hint button to a target and hands them over there.
 * Everything is prepared in willAppear, update drives the flight, and the event queued behind the
 * movement brings onEvent, which lights up the target and marks this widget for removal. The
 * target can vanish or leave its scene on the way, so it is checked again on arrival.
 */
#include "hog/panel/EfxHint.h"

#include "core/Random.h"
#include "framework/ScreenMetrics.h"
#include "hog/scene/HOGImageLayer.h"
#include "ui/WidgetTree.h"
#include "ui/animation/Actions.h"
#include "ui/animation/ParticleWidget.h"

#include <cmath>

namespace
{
constexpr float unitsPerSecond = 600;
constexpr double fadeMs = 100;

ofPoint centreOnScreen(const Widget& widget)
{
    return widget.getGlobalTransform().transformPoint(widget.getBounds().getCenter());
}

// Bends to one side or the other, but not out of sight.
ofPoint findBend(const ofPoint& start, const ofPoint& end)
{
    const ofPoint middle = (start + end) * 0.5f, way = end - start;
    // From (0, 0) to (400, 0) the bend lies at (200, 100) or (200, -100), a quarter of the
    // distance aside. If the side drawn is outside the design area, the other one is taken.
    const ofPoint aside = ofPoint{-way.y, way.x, 0} * (randomFloat() > 0.5f ? 0.25f : -0.25f);
    const ofPoint bend = middle + aside;
    return ScreenMetrics::instance().getDesignRect().inside(bend) ? bend : middle - aside;
}
}

EfxHint::EfxHint(HOGImageLayer& target) : target(&target), scene(target.getParent()) {}

void EfxHint::willAppear()
{
    Widget::willAppear();
    if (!target)
        return;

    auto carrier = std::make_unique<Widget>();
    auto particles = std::make_unique<ParticleWidget>("particle", "/particles/hint_kolba_to_obj.ps");
    particles->localpos = false;
    particles->willAppear();
    particles->didAppear();
    carrier->adopt(std::move(particles), 0);

    const ofPoint end = centreOnScreen(*target), start = findStart(end);
    const ofPoint way = end - start;
    // The straight distance sets the time, so 300 units take 500 ms, however the curve bends.
    const double duration = std::hypot(way.x, way.y) / unitsPerSecond * 1000;
    carrier->setPosition(start);
    flight.addEffector(std::make_unique<ActionMoveSpline>(
        carrier.get(), std::vector<ofPoint>{start, findBend(start, end), end}, duration));
    flight.addEffector(std::make_unique<ActionSendEvent>("e_efx_hint_next_step"));
    adopt(std::move(carrier), 0);
    hearWhileShown({"e_efx_hint_next_step"});
}

// Without the button the start is the target itself, which makes a way of no length.
ofPoint EfxHint::findStart(const ofPoint& fallback)
{
    const Widget* button = findWidgetByPath({"root", "toolbar", "hint", "btn"}, this);
    return button ? centreOnScreen(*button) : fallback;
}

void EfxHint::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    flight.update(elapsedMs);
}

bool EfxHint::onEvent(const Event&)
{
    // A repeated event, or one that comes after didDisappear, does not light up the target again.
    if (!markedForRemoval)
        reachTarget();
    markedForRemoval = true;
    return false;
}

void EfxHint::reachTarget()
{
    auto* particles = findChildOf<ParticleWidget>("particle");
    // A thing that has left its scene meanwhile gets no glow, though the hint still ends.
    if (!target || !particles || target->getParent() != scene.get())
        return;
    target->showHintEffect();

    particles->removeFromParent();
    // The particles become a child of the target, so its own centre counts here and not the one on
    // screen.
    const ofPoint centre = target->getBounds().getCenter();
    particles->setPositionXY(centre.x, centre.y);
    particles->setLifetime(fadeMs);
    target->adopt(std::unique_ptr<ParticleWidget>(particles), 0);
}

void EfxHint::didDisappear()
{
    markedForRemoval = true;
    Widget::didDisappear();
}
