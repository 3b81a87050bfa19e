/*
 * Counts failed reactions in a row and shows an arrow at the hint button once there are enough of
 * them. onEvent does the counting, step compares the count with the current wait and moves between
 * Waiting and Shown, and patience, the index of that wait, is kept in the save.
 */
#include "progression/tutorials/TutorialShowHint.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/Layout.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"

#include <algorithm>
#include <array>

// Arrows come after 3, 5, 10 and 20 misses; the last wait is used again from then on.
static constexpr std::array missesBeforeArrow = {3, 5, 10, 20};

TutorialShowHint::TutorialShowHint()
{
    listenTo({"event_element_reaction", "event_element_reaction_failed", "event_widget_did_change",
              "event_group_layout_changed", "event_open_hint_dialog"});
}

void TutorialShowHint::saveState(TiXmlElement* element) const
{
    TutorialCondition::saveState(element);
    element->SetAttribute("index_amount", static_cast<int>(patience));
}

void TutorialShowHint::loadState(const TiXmlElement* element)
{
    TutorialCondition::loadState(element);
    bool isNumber = false;
    const std::size_t saved = stringToUInt(getXmlAttribute(element, "index_amount"), &isNumber);
    // step uses patience as an index, so text that is no number, or a number past the last wait
    // such as 7, becomes 0.
    patience = isNumber && saved < missesBeforeArrow.size() ? saved : 0;
}

void TutorialShowHint::skip()
{
    patience = missesBeforeArrow.size() - 1;
}

bool TutorialShowHint::onEvent(const Event& event)
{
    if (event.name == "event_element_reaction")
        misses = 0;
    else if (event.name == "event_element_reaction_failed" && state == Waiting)
        ++misses;
    return TutorialCondition::onEvent(event);
}

void TutorialShowHint::step()
{
    if (!getCurrentLayout())
        return;
    if (state == Shown)
    {
        // patience was already raised when the arrow came, so it is the longer wait that gets
        // saved here.
        state = Waiting;
        saveGame();
    }
    else if (misses >= missesBeforeArrow[patience])
    {
        showArrow();
        state = Shown;
        misses = 0;
        patience = std::min(patience + 1, missesBeforeArrow.size() - 1);
    }
    fresh = true;
}

void TutorialShowHint::showArrow()
{
    const bool isLandscape = getLayoutManager()->isLandscape();
    Widget* const toolbar = getCurrentLayout()->findChild("toolbar", true);
    if (Widget* button = toolbar ? toolbar->findChild(isLandscape ? "hint" : "hints", true) : nullptr)
        arrows.showArrowInWidget("tutorial_arrow_hint", "HINT_DLG_USE_HINT", TutorialDirection::DownLeft, *button);
}
