#include "ui/PressGate.h"

#include "ui/widgets/JButton.h"

#include <cmath>

static bool isPressedAgain(const Widget& widget)
{
    return !dynamic_cast<const JButton*>(&widget) || !widget.getInheritedProperty("press_again").empty();
}

static bool isPartOf(const Widget* widget, const Widget* whole)
{
    while (widget && widget != whole)
        widget = widget->getParent();
    return widget;
}

static Widget* findPressedButton(Widget& widget)
{
    const auto* const button = dynamic_cast<const JButton*>(&widget);
    if (button && button->isPressed())
        return &widget;
    for (Widget* child : widget.getChildren())
        if (Widget* const pressed = findPressedButton(*child))
            return pressed;
    return nullptr;
}

static Widget* findTaker(Widget* target)
{
    if (Widget* const button = findPressedButton(*target))
        return button;
    while (Widget* const child = target->getPressedChild())
        target = child;
    return target;
}

bool PressGate::press(Widget* newTarget, const ofPoint& point)
{
    const double hastyMs = 700;    // until somebody has seen what the last press brought
    const float unsteadiness = 10;
    const bool isFollowing =
        msSincePress <= hastyMs && std::hypot(point.x - place.x, point.y - place.y) <= unsteadiness;
    target = nullptr;
    if (!newTarget && !isFollowing)
        return false;    // the next one is the first that counts

    msSincePress = 0;
    if (isFollowing && !(newTarget && taker && isPressedAgain(*taker) && isPartOf(taker.get(), newTarget)))
        return false;
    target = newTarget;
    Widget* const newTaker = target->touchDown(point) ? findTaker(newTarget) : nullptr;
    if (isFollowing && newTaker != taker.get())
        return letGo(point), false;
    taker = newTaker;
    place = point;
    return newTaker;
}

void PressGate::letGo(const ofPoint& point)
{
    if (target)
        target->touchCancelled(point);
    target = nullptr;
}
