/*
 * Shows queued messages one at a time by exchanging events with the layout. A request hides the
 * tool bar; once that is reported, showNextStep fills the popup and asks for it to appear; once
 * the popup is reported hidden, the next message follows or the tool bar comes back. The two
 * states record what was asked for and what has been answered, and a message goes up only while
 * both are Hidden.
 */
#include "minigames/directmatch/Tutorial.h"

#include "core/LocalizedText.h"
#include "ui/Layout.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace qv_directmatch
{

void Tutorial::clear()
{
    queue.clear();
    steps.clear();
    EventDispatcher::instance().unsubscribeAll(this);
}

void Tutorial::setup()
{
    clear();
    const auto add = [this](const std::string& name, const std::string& text, bool autoHide) {
        steps[name] = {false, autoHide, localizedText(text)};
    };
    add("startup", "BEJ_TUT_STARTUP", false);
    add("match", "BEJ_TUT_MATCH", true);
    add("nomatch", "BEJ_TUT_NOMATCH", true);
    add("new_element", "BEJ_TUT_NEW_ELEMENT", true);
    add("chain", "BEJ_TUT_CHAIN", true);
    add("rockz", "BEJ_TUT_ROCKZ", true);

    for (const char* event : {"e_bj_tutorial_hidden", "e_bj_tutorial_showed", "e_bj_hud_showed", "e_bj_hud_hidden"})
        EventDispatcher::instance().subscribe(event, this);
    popupState = Hidden;
    toolBarState = Shown;
    attachPopup();
}

void Tutorial::attachPopup()
{
    LayoutManager* layouts = getLayoutManager();
    Layout* layout = layouts ? layouts->findLayout(getCurrentLayoutName()) : nullptr;
    // Null when the layout or its label is not found; requestStep then ignores what is asked for.
    popup = layout ? layout->findChildOf<Label>("tutorial") : nullptr;
}

// Requests

void Tutorial::requestStep(const std::string& name)
{
    // contains comes first, as steps[name] would add an unknown name.
    if (!steps.contains(name) || steps[name].shown || !popup)
        return;
    // A name can be queued twice before it is shown; showNextStep drops the second.
    queue.push_back(name);
    if (toolBarState == Shown)
        hideToolBar();
}

void Tutorial::hideStep(const std::string& name)
{
    // Works on the message in the popup alone; one still queued will be shown all the same.
    if (!isActive() || popupState == Hidden || name.empty() || name != currentStep)
        return;
    popupState = Changing;
    sendEvent("e_bj_hide_tutorial", this);
}

void Tutorial::hideToolBar()
{
    if (toolBarState == Hidden)
        return;
    toolBarState = Changing;
    sendEvent("e_bj_hide_tool_bar", this);
}

void Tutorial::showToolBar()
{
    if (toolBarState == Shown)
        return;
    toolBarState = Changing;
    sendEvent("e_bj_show_tool_bar", this);
}

void Tutorial::showNextStep()
{
    if (toolBarState != Hidden || popupState != Hidden)
        return;
    while (!queue.empty() && steps[queue.front()].shown)
        queue.pop_front();
    if (queue.empty() || !popup)
    {
        // With no popup to show them, names left in the queue would keep isActive true.
        queue.clear();
        return showToolBar();
    }

    currentStep = queue.front();
    queue.pop_front();
    TutorialStep& step = steps[currentStep];
    step.shown = true;
    popup->setText(false, step.text);
    popupState = Changing;
    // Copied first, so that it does not matter whether a listener changes steps during the event.
    const bool autoHide = step.autoHide;
    sendEvent("e_bj_show_tutorial", this);
    if (autoHide)
        sendEvent("e_bj_auto_hide_tutorial", this);
}

// What the layout answers

bool Tutorial::onEvent(const Event& event)
{
    if (event.name == "e_bj_tutorial_showed")
        popupState = Shown;
    else if (event.name == "e_bj_tutorial_hidden" && popupState != Hidden)
    {
        popupState = Hidden;
        if (queue.empty())
            showToolBar();
        else
            showNextStep();
    }
    else if (event.name == "e_bj_hud_hidden" && toolBarState != Hidden)
    {
        toolBarState = Hidden;
        showNextStep();
    }
    else if (event.name == "e_bj_hud_showed")
    {
        toolBarState = Shown;
        if (!queue.empty())    // asked for while it was on its way
            hideToolBar();
    }
    return false;
}

// State

bool Tutorial::hidesByItself(const std::string& name) const
{
    const auto step = steps.find(name);
    return step != steps.end() && step->second.autoHide;
}

bool Tutorial::isActive() const
{
    // currentStep keeps its name after the message has gone, hence the look at popupState.
    const bool waitsForPlayer = !currentStep.empty() && !hidesByItself(currentStep) && popupState == Shown;
    return !queue.empty() || waitsForPlayer || toolBarState != Shown;
}

const std::string& Tutorial::activeStep() const
{
    static const std::string none;
    return isActive() ? currentStep : none;
}

bool Tutorial::slowsGame() const
{
    // With "startup" showing and an unshown "match" in the queue, the game is slowed already.
    const auto isWaiting = [this](const std::string& name) { return hidesByItself(name) && !wasShown(name); };
    return isActive() && (hidesByItself(currentStep) || std::ranges::any_of(queue, isWaiting));
}

bool Tutorial::wasShown(const std::string& name) const
{
    const auto step = steps.find(name);
    return step != steps.end() && step->second.shown;
}

}
