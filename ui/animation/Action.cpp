/*
 * Combines animation steps so that they run together, one after another, or repeatedly. Steps are
 * read from the child elements, bound to a target and then driven by update, while reset, finish
 * and the target are passed down to them. ActionGroup does this for a list, ActionChain adds the
 * position of the running step, and ActionRepeat holds a single inner step and counts its rounds.
 * The shared code asks the virtual isFinished, so the order in which that state changes matters.
 */
#include "ui/animation/Action.h"

#include "core/Xml.h"
#include "ui/WidgetXml.h"

#include <algorithm>

// Steps of an element, in order; what is no widget effector is skipped.
static std::vector<std::unique_ptr<EffectorWidget>> readActions(const TiXmlElement* parent)
{
    std::vector<std::unique_ptr<EffectorWidget>> actions;
    // A step whose deserialize returns false is dropped as well, so there may be fewer steps than
    // elements.
    for (auto* child : getXmlChildren(parent))
        if (auto action = createEffectorByName(child->ValueStr()); action && action->deserialize(child))
            actions.push_back(std::move(action));
    return actions;
}

// Group

ActionGroup::ActionGroup() = default;
ActionGroup::~ActionGroup() = default;

void ActionGroup::setActions(std::vector<std::unique_ptr<EffectorWidget>> actions)
{
    children = std::move(actions);
}

void ActionGroup::deleteActions()
{
    children.clear();
}

void ActionGroup::update(double elapsedMs)
{
    // The group's own clock moves first. Subclasses change how the steps advance by overriding
    // updateActions, not this method.
    Action::update(elapsedMs);
    updateActions(elapsedMs);
}

void ActionGroup::updateActions(double elapsedMs)
{
    for (const auto& child : children)
        child->update(elapsedMs);
}

bool ActionGroup::isFinished() const
{
    // True for an empty group, which is therefore finished from the start.
    return std::all_of(children.begin(), children.end(), [](const auto& child) { return child->isFinished(); });
}

void ActionGroup::reset()
{
    Action::reset();
    for (const auto& child : children)
        child->reset();
}

void ActionGroup::finish()
{
    if (isFinished())
        return;
    Action::finish();
    for (const auto& child : children)
        child->finish();
}

void ActionGroup::setTarget(Widget* widget)
{
    Action::setTarget(widget);
    for (const auto& child : children)
        child->setTarget(widget);
}

Widget* ActionGroup::bindTarget(Widget* root, Widget* defaultTarget)
{
    Widget* bound = Action::bindTarget(root, defaultTarget);
    // Steps inherit the group's target, or the default one if the group found none.
    for (const auto& child : children)
        child->bindTarget(root, bound ? bound : defaultTarget);
    return bound;
}

bool ActionGroup::deserialize(const TiXmlElement* element)
{
    // Virtual: for a chain this also puts current back to 0.
    setActions(readActions(element));
    return Action::deserialize(element);
}

// Chain

void ActionChain::setActions(std::vector<std::unique_ptr<EffectorWidget>> actions)
{
    ActionGroup::setActions(std::move(actions));
    current = 0;
}

void ActionChain::updateActions(double elapsedMs)
{
    if (isFinished())
        return;
    // Only one step runs in each update, and time left over is not handed on: three waits of 100
    // ms take three updates even if each brings 1000 ms.
    children[current]->update(elapsedMs);
    // The chain is asked again because the step may have led to finish() on it, which leaves
    // current past the last index.
    if (!isFinished() && children[current]->isFinished())
        ++current;
}

bool ActionChain::isFinished() const
{
    return current >= children.size();
}

void ActionChain::reset()
{
    ActionGroup::reset();
    current = 0;
}

void ActionChain::finish()
{
    if (isFinished())
        return;
    // Must come before current is moved: the base method asks isFinished() and would return
    // without finishing the steps.
    ActionGroup::finish();
    current = children.size();
}

// Repeat

ActionRepeat::ActionRepeat() = default;
ActionRepeat::ActionRepeat(std::unique_ptr<EffectorWidget> inner, int repeat) : repeat(repeat), inner(std::move(inner))
{
}
ActionRepeat::~ActionRepeat() = default;

void ActionRepeat::update(double elapsedMs)
{
    Action::update(elapsedMs);
    // The inner step stands still during the delay, and gets no more time once the repeat is over.
    if (!inner || elapsed < delay || isFinished())
        return;
    inner->update(elapsedMs);
    if (!inner->isFinished())
        return;

    // The round is counted before the end is tested, and the inner step is reset only if another
    // round follows. With repeat 3 it is reset twice and keeps its end state after the third.
    ++counter;
    stopped = !evaluateCondition(repeatIf, target.get());
    if (!isFinished())
        inner->reset();
}

void ActionRepeat::apply(float)
{
    finished = duration > 0 ? endsNow() : isFinished();
}

bool ActionRepeat::isFinished() const
{
    if (stopped)
        return true;
    // A duration outweighs the count: with both given, rounds go on past `repeat` until the time
    // is up.
    return duration > 0 ? finished : repeat >= 1 && counter >= repeat;
}

void ActionRepeat::reset()
{
    Action::reset();
    stopped = false;
    counter = 0;
    if (inner)
        inner->reset();
}

void ActionRepeat::finish()
{
    if (isFinished())
        return;
    Action::finish();
    if (inner)
        inner->finish();
    stopped = repeat > 0;
}

void ActionRepeat::setTarget(Widget* widget)
{
    Action::setTarget(widget);
    if (inner)
        inner->setTarget(widget);
}

Widget* ActionRepeat::bindTarget(Widget* root, Widget* defaultTarget)
{
    Widget* bound = Action::bindTarget(root, defaultTarget);
    if (inner)
        inner->bindTarget(root, bound ? bound : defaultTarget);
    return bound;
}

bool ActionRepeat::deserialize(const TiXmlElement* element)
{
    repeatIf = getXmlAttribute(element, "repeat_if");
    repeat = getXmlAttributeInt(element, "repeat", -1);
    std::vector<std::unique_ptr<EffectorWidget>> actions = readActions(element);
    // Only the first usable step is kept; to repeat several, wrap them in a group or a chain.
    inner = actions.empty() ? nullptr : std::move(actions.front());
    return Action::deserialize(element);
}
