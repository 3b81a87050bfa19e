/*
 * Carries a change of widget through several frames. changeLayout, reopen and backToLayout note a
 * pendingChange; update then prepares the target until it is ready, switches, lets the transition
 * run and finishes. From the switch to the finish previousName names the widget that goes, and
 * both are drawn. The two names are looked up through the delegate when needed rather than kept as
 * pointers, and acquiredNames records what has to be released. setLayout skips these steps and
 * changes at once.
 */
#include "ui/ChangeWidgetController.h"

#include "core/EventDispatcher.h"
#include "ui/LayoutSwitchAnimation.h"
#include "ui/Widget.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>
#include <utility>

static bool contains(const std::vector<std::string>& names, const std::string& name)
{
    return std::find(names.begin(), names.end(), name) != names.end();
}

// A message can make any screen one that "back" skips, for one departure.
static std::string getIntermediateList(const std::string& name)
{
    return "intermediate_" + name;
}

// The widgets of the set

Widget* ChangeWidgetController::find(const std::string& name)
{
    return delegate && !name.empty() ? delegate->getLayout(this, name) : nullptr;
}

Widget* ChangeWidgetController::getOrAcquire(const std::string& name)
{
    if (!delegate)
        return nullptr;
    // A held widget isn't acquired a second time, so that one release is enough. If the delegate
    // no longer has it, it is acquired anew.
    if (acquiredNames.contains(name))
        if (Widget* held = delegate->getLayout(this, name))
            return held;

    Widget* widget = delegate->acquireLayout(this, name);
    if (widget)
        acquiredNames.insert(name);
    return widget;
}

void ChangeWidgetController::releaseIfHeld(const std::string& name)
{
    if (delegate && acquiredNames.erase(name) > 0)
        delegate->releaseLayout(this, name);
}

// Requests

void ChangeWidgetController::changeLayout(const std::string& name, const std::string& transition)
{
    // The target is acquired already here, so a name the delegate can't supply leaves no pending
    // change. Back is resolved later, by findTarget.
    if (!isBusy() && name != currentName && (name == Back || getOrAcquire(name)))
        pendingChange = {name, transition};
}

void ChangeWidgetController::setLayout(const std::string& name)
{
    if (name.empty() || name == Back)
        return;

    if (Widget* former = find(currentName))
    {
        former->willDisappear();
        former->didDisappear();
    }
    releaseIfHeld(currentName);
    transitions.clear();
    previousName.clear();
    next.stop();
    state = Idle;

    currentName = name;
    if (Widget* widget = getOrAcquire(name))
    {
        widget->willAppear();
        widget->didAppear();
    }
    // Comes last, so that a change asked for while the widget was appearing is dropped too.
    pendingChange.reset();
}

void ChangeWidgetController::reopen()
{
    if (!isBusy())
        pendingChange = {currentName, ""};
}

void ChangeWidgetController::preloadLayout(const std::string& name)
{
    if (Widget* widget = getOrAcquire(name))
        loadQueue.push_back(widget);
}

void ChangeWidgetController::backToLayout(const std::vector<std::string>& names, const std::string& transition)
{
    if (!transitions.isEmpty())
        return;
    pendingChange.reset();    // it wins over what was asked for before it
    // Back to Idle, so that the next update starts preparing the new target instead of going on
    // with the old one.
    if (state == PreparingNext)
        state = Idle;
    std::string target;
    // The target's own entry goes too, as switchWidgets puts it back: from A, B, C with A wanted,
    // the history is emptied and then holds A. Without a match the oldest entry becomes the
    // target.
    while (!history.empty() && !contains(names, target))
    {
        target = history.back();
        history.pop_back();
    }
    changeLayout(target, transition);
}

void ChangeWidgetController::popTo(const std::vector<std::string>& names)
{
    while (!history.empty() && !contains(names, history.back()))
        history.pop_back();
}

void ChangeWidgetController::reset()
{
    // acquiredNames stays as it is, so a widget still held is found again without a second
    // acquire.
    keepHistory = true;
    transitions.clear();
    previousName.clear();
    currentName.clear();
    state = Idle;
    history.clear();
    clearLoadQueue();
    pendingChange.reset();
}

void ChangeWidgetController::clearLoadQueue()
{
    loadQueue.clear();
    next.stop();
}

bool ChangeWidgetController::isBusy() const
{
    return pendingChange || !transitions.isEmpty();
}

// Frames

void ChangeWidgetController::draw()
{
    // The current widget is drawn last and so lies over the one that goes.
    for (const std::string* name : {&previousName, &currentName})
        if (Widget* widget = find(*name))
            widget->draw();
}

void ChangeWidgetController::update(double elapsedMs)
{
    // The time that loading took is no part of the animations that begin: the player is to see them whole.
    const double longestFirstStep = 1000.0 / 30;
    if (std::exchange(hasJustSwitched, false))
        elapsedMs = std::min(elapsedMs, longestFirstStep);

    transitions.update(elapsedMs);
    if (state == Idle && pendingChange)
        startPreparingNext();
    if (state == PreparingNext && next.advance())
        switchWidgets();
    if (state == Transition && transitions.isEmpty())
        finishChange();
    else
        for (const std::string* name : {&currentName, &previousName})
            if (Widget* widget = find(*name))
                widget->update(elapsedMs);
    if (state != PreparingNext)
        loadAhead(loadQueue);
}

void ChangeWidgetController::startPreparingNext()
{
    state = PreparingNext;
    next.stop();
    const std::string target = findTarget();
    if (!target.empty() && target != currentName)
        next.start(getOrAcquire(target));
}

void ChangeWidgetController::switchWidgets()
{
    state = Idle;
    if (Widget* widget = find(currentName))
        widget->willDisappear();
    if (!pendingChange)
        return;    // it has set another widget

    const std::string target = findTarget();    // anew, as it may have left a message
    const Change change = *std::exchange(pendingChange, std::nullopt);
    // Going back from B in A, B removes B and leaves A, which is therefore not added again below.
    const bool goesBack = change.name == Back;
    if (goesBack && keepHistory && !history.empty() && !isSkippedByBack(currentName))
        history.pop_back();    // the current widget's own entry
    // Taken only after findTarget and the test above, which both look for this message.
    if (SimpleMessageQueue* const messages = getMessageQueue())
        messages->getMessage(getIntermediateList(currentName));

    if (target.empty() || target == currentName)
    {
        if (Widget* const outgoing = find(currentName))
        {
            outgoing->didDisappear();    // back on the oldest screen, or reopened
            outgoing->willAppear();
            outgoing->didAppear();
        }
        return;
    }

    previousName = std::exchange(currentName, target);
    hasJustSwitched = true;
    if (Widget* const incoming = getOrAcquire(currentName))
        incoming->willAppear();
    if (keepHistory && !isSkippedByBack(currentName) && !goesBack && (history.empty() || history.back() != target))
        history.push_back(target);

    if (delegate)
        delegate->layoutWillChange(this, currentName);
    startTransition(change.transition);
    if (Widget* widget = find(currentName))
        widget->update(0);    // takes its place before its first picture
    // Without a transition object, update finds the group empty and calls finishChange in the same
    // frame.
    state = Transition;
}

void ChangeWidgetController::finishChange()
{
    if (Widget* widget = find(currentName))
        widget->didAppear();
    // The list is copied, since preloading calls the delegate while the loop runs. The widget that
    // goes is left out, because it is released just below.
    if (const Widget* widget = find(currentName))
        for (const std::string& name : std::vector(widget->preload))
            if (name != previousName)
                preloadLayout(name);

    if (Widget* widget = find(previousName))
        widget->didDisappear();
    // Only after didDisappear, as the delegate may delete the widget on release.
    releaseIfHeld(previousName);
    if (delegate)
        delegate->layoutDidChange(this, currentName);
    previousName.clear();
    state = Idle;
    // Sent last, when the state is Idle again, so that a receiver can ask for the next change at
    // once.
    if (postWidgetEvent)
        sendTextEvent("event_widget_did_change", this, currentName);
}

// Where the pending change leads.
std::string ChangeWidgetController::findTarget()
{
    const std::string& name = pendingChange->name;
    if (name != Back)
        return name;
    // With the history A, B and B shown, place 2 leads to A; with a skipped X shown over A, B,
    // place 1 leads to B. Too short a history gives an empty target, which switchWidgets treats as
    // reopening.
    const size_t place = isSkippedByBack(currentName) ? 1 : 2;    // from the end; the current widget may be the last
    return keepHistory && history.size() >= place ? history[history.size() - place] : "";
}

bool ChangeWidgetController::isSkippedByBack(const std::string& name)
{
    const SimpleMessageQueue* const messages = getMessageQueue();
    const Widget* const widget = find(name);
    return (messages && messages->hasMessage(getIntermediateList(name))) || (widget && widget->isIntermediate());
}

void ChangeWidgetController::startTransition(const std::string& name)
{
    std::unique_ptr<LayoutSwitchAnimation> transition = createObject<LayoutSwitchAnimation>(name);
    if (!transition)
        return;
    transition->fromWidget = find(previousName);
    transition->toWidget = find(currentName);
    transitions.addEffector(std::move(transition));
    transitions.update(0);    // its first picture already shows the start
}
