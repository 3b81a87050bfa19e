/*
 * Passes presses, drags, wheel turns and touches from a widget to its children. A press is offered
 * from the top down, and the child that takes it is captured; drags and the release then go to
 * that child alone. Single and multiple touches share the one capture, so a new press of either
 * kind drops the old one.
 */
#include "ui/InputRouting.h"

#include "ui/Screens.h"
#include "ui/Widget.h"

#include <algorithm>

template <class Offer> bool InputRouting::offerToChildren(bool capture, Offer offer)
{
    // Qualified with Widget, so a getChildren() of a subclass isn't used here.
    WidgetList::Walk walk(owner.Widget::getChildren(), WidgetList::Walk::FromTheTop);
    while (Widget* child = walk.next())
    {
        if (!child->isVisible())
            continue;

        const WidgetPointer<Widget> link(child);    // input may take it off the screen
        if (offer(*child))
        {
            // The child may have been deleted or moved to another parent while it handled the
            // press; then the press counts as taken but nothing is captured.
            if (capture && link && child->getParent() == &owner)
                captured = link;
            return true;
        }
    }
    return false;
}

Widget* InputRouting::takeCapturedChild()
{
    // The capture is gone before the child is called, so its handler may start a new press without
    // losing that one afterwards.
    Widget* child = captured.get();
    releaseCapture();
    return child;
}

bool InputRouting::press(const ofPoint& point)
{
    releaseCapture();
    const ofPoint local = owner.toLocal(point);
    return owner.getBounds().inside(local) &&
           offerToChildren(true, [&](Widget& child) { return child.touchDown(local); });
}

bool InputRouting::drag(const ofPoint& point)
{
    Widget* child = getCapturedChild();
    // No test of the bounds: a drag that leaves the owner still reaches the child.
    return child && child->touchMoved(owner.toLocal(point));
}

bool InputRouting::release(const ofPoint& point)
{
    Widget* child = takeCapturedChild();
    return child && child->touchUp(owner.toLocal(point));
}

void InputRouting::cancel(const ofPoint& point)
{
    if (Widget* child = takeCapturedChild())
        child->touchCancelled(owner.toLocal(point));
}

bool InputRouting::hover(const ofPoint& point)
{
    const ofPoint local = owner.toLocal(point);
    return owner.getBounds().inside(local) &&
           offerToChildren(false, [&](Widget& child) { return child.mouseMoved(local); });
}

bool InputRouting::scroll(const ofPoint& delta)
{
    // The wheel carries no point: it turns what lies under the pointer.
    const ofPoint pointer = getPointerPosition();
    // The pointer is in global coordinates, not the parent's, so the whole transform is inverted
    // in place of toLocal().
    return owner.getBounds().inside(owner.getGlobalTransform().invert().transformPoint(pointer)) &&
           offerToChildren(false, [&](Widget& child) { return child.mouseScrolled(delta); });
}

bool InputRouting::pressAll(const TouchMap& touches)
{
    releaseCapture();
    const TouchMap local = toLocal(touches);
    const auto isInside = [&](const auto& touch) { return owner.getBounds().inside(touch.second); };
    // One touch outside refuses them all. An empty map passes the test and is still offered.
    return std::all_of(local.begin(), local.end(), isInside) &&
           offerToChildren(true, [&](Widget& child) { return child.touchesBegan(local); });
}

void InputRouting::dragAll(const TouchMap& touches)
{
    if (Widget* child = getCapturedChild())
        child->touchesMoved(toLocal(touches));
}

void InputRouting::releaseAll(const TouchMap& touches)
{
    // The capture ends here whichever touches the map holds.
    if (Widget* child = takeCapturedChild())
        child->touchesEnded(toLocal(touches));
}

void InputRouting::cancelAll(const TouchMap& touches)
{
    if (Widget* child = takeCapturedChild())
        child->touchesCancelled(toLocal(touches));
}

TouchMap InputRouting::toLocal(const TouchMap& touches) const
{
    TouchMap local;
    for (const auto& [id, point] : touches)
        local[id] = owner.toLocal(point);
    return local;
}
