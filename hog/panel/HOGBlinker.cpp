/*
 * Passes a turn around a shuffled ring of widgets, so that they blink one after another. Widgets
 * join and leave by events, and the finish event of one animation starts the next, while update
 * starts the ring when nobody has the turn. Each target needs a "blink" animation, because its end
 * is what passes the turn on.
 */
#include "hog/panel/HOGBlinker.h"

#include "core/Random.h"
#include "ui/animation/AnimationController.h"

#include <algorithm>

void HOGBlinker::willAppear()
{
    current = nullptr;
    targets.clear();
    // Heard before the base call, so that requests sent during it count. Clearing the list any
    // later would lose them.
    hearWhileShown({"e_blink_finish", "e_blink_add", "e_blink_remove"});
    Widget::willAppear();
    blinkNext();
}

void HOGBlinker::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    if (!current)
        blinkNext();
}

bool HOGBlinker::onEvent(const Event& event)
{
    if (event.name == "e_blink_add")
        addTarget(event.sender.as<Widget>());
    else if (event.name == "e_blink_remove")
        removeTarget(event.sender.as<Widget>());
    else
        blinkNext();
    return false;
}

void HOGBlinker::addTarget(Widget* widget)
{
    // One entry for each widget, because blinkNext looks up its place in the ring by widget.
    if (widget && std::ranges::find(targets, widget, &WidgetPointer<Widget>::get) == targets.end())
        targets.emplace_back(widget);
}

void HOGBlinker::removeTarget(Widget* widget)
{
    std::erase_if(targets, [&](const auto& target) { return target.get() == widget; });
    // Taking out another widget leaves the current turn alone.
    if (!widget || current.get() != widget)
        return;
    current = nullptr;
    blinkNext();
}

void HOGBlinker::blinkNext()
{
    std::erase_if(targets, [](const auto& target) { return !target; });
    if (targets.empty())
        return;

    // With nobody on turn a new order is drawn. Otherwise A, B and C follow each other, and C
    // hands back to A.
    if (!current)
    {
        for (size_t i = 1; i < targets.size(); ++i)
            std::swap(targets[i], targets[randomIndex(static_cast<int>(i) + 1)]);
        return startBlink(*targets.front());
    }
    const auto last = std::ranges::find(targets, current.get(), &WidgetPointer<Widget>::get);
    const bool isAtEnd = last == targets.end() || last + 1 == targets.end();
    startBlink(isAtEnd ? *targets.front() : **(last + 1));
}

void HOGBlinker::startBlink(Widget& widget)
{
    current = &widget;
    if (auto* animation = widget.findChildOf<AnimationController>("blink"))
        animation->play(true);
}
