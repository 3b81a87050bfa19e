/*
 * Counts groups opened one after the other and points at the search button after ten. onEvent
 * keeps the count, step shows the arrow, and the next step with a screen completes the tutorial,
 * so the arrow comes once.
 */
#include "progression/tutorials/TutorialShowSearch.h"

#include "ui/Layout.h"
#include "ui/Screens.h"

static constexpr int visitsBeforeArrow = 10;

TutorialShowSearch::TutorialShowSearch()
{
    listenTo({"event_element_selected", "event_group_layout_changed"});
}

bool TutorialShowSearch::onEvent(const Event& event)
{
    // Selecting an element starts the count again: nine groups, an element and nine more give no
    // arrow.
    if (state == Waiting)
        visits = event.name == "event_group_layout_changed" ? visits + 1 : 0;
    return TutorialCondition::onEvent(event);
}

void TutorialShowSearch::step()
{
    Layout* const screen = getCurrentLayout();
    if (!screen)
        return;
    fresh = true;
    if (state == Shown)
    {
        state = Complete;
        EventDispatcher::instance().unsubscribeAll(this);
        saveGame();
    }
    else if (state == Waiting && visits >= visitsBeforeArrow)
    {
        arrows.showArrowAtWidget("tutorial_arrow_search", "HINT_DLG_USE_SEACRH", TutorialDirection::Down,
                                 screen->findChild("search_button_left", true));
        state = Shown;
    }
}
