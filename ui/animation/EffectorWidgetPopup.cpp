/*
 * Runs a fade and a growth side by side on one widget, both owned by one group that keeps their
 * time and decides when they have ended. setTarget passes the popup's own duration and modifier on
 * to the two parts, so later changes to those don't reach them.
 */
#include "ui/animation/EffectorWidgetPopup.h"

#include "ui/animation/Actions.h"
#include "ui/animation/WidgetEffectors.h"

EffectorWidgetPopup::EffectorWidgetPopup()
{
    auto fade = std::make_unique<EffectorWidgetAlpha>();
    auto growth = std::make_unique<ActionScale>(nullptr, ofPoint{0.5f, 0.5f, 0}, ofPoint{1, 1, 0}, 0);
    // Plain pointers are taken before the moves below give the group ownership.
    alphaPart = fade.get();
    scalePart = growth.get();
    parts.addEffector(std::move(fade));
    parts.addEffector(std::move(growth));
}

void EffectorWidgetPopup::update(double elapsedMs)
{
    parts.update(elapsedMs);
}

bool EffectorWidgetPopup::isFinished() const
{
    return parts.isFinished();
}

void EffectorWidgetPopup::setTarget(Widget* widget)
{
    EffectorWidget::setTarget(widget);
    // With fewer than two parts, one has left the group and its pointer must not be used.
    if (!widget || parts.size() < 2)
        return;
    for (EffectorWidget* part : {static_cast<EffectorWidget*>(alphaPart), static_cast<EffectorWidget*>(scalePart)})
    {
        part->duration = duration;
        part->modifier = modifier;
        part->setTarget(widget);
    }
}

void EffectorWidgetPopup::reverse()
{
    if (parts.size() < 2)
        return;
    alphaPart->reverse();
    scalePart->reverse();
}
