#include "ui/PressGate.h"

#include "ui/widgets/JButton.h"

#include <cmath>

static bool isPressedAgain(const Widget& widget)
{
    return !dynamic_cast<const JButton*>(&widget) || !widget.getInheritedProperty("press_again").empty();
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
    if (isFollowing && !(newTarget && takesMore))
        return false;
    target = newTarget;
    const Widget* const taker = target->touchDown(point) ? findTaker(newTarget) : nullptr;
    const std::string path = taker ? taker->getPath() : "";
    if (isFollowing && path != takerPath)
        return letGo(point), false;
    takerPath = path;
    takesMore = taker && isPressedAgain(*taker);
    place = point;
    return taker;
}

void PressGate::letGo(const ofPoint& point)
{
    if (target)
        target->touchCancelled(point);
    target = nullptr;
}
