/*
 * Brings the sides of the table to a wanted group and tells whether both are at their start view.
 * stepTowardsGroup() starts at most one change per call and returns true once nothing is left to
 * do for that side. showHintPair() asks for both groups first and then queues the reaction between
 * the two elements.
 */
#include "playfield/landscape/GroupLandscapeGameWidget.h"

#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"

bool GroupLandscapeGameWidget::isHomeView() const
{
    for (const TableSide& side : sides)
    {
        if (side.pane && !side.pane->getCurrentPane().empty() && !side.pane->isPaneOpen("game"))
            return false;
        if (side.elements && side.elements->isVisible())
            return false;
    }
    return true;
}

// With group A open and B wanted, one call closes A, a later one opens B, and the next finds B
// open and returns true. An empty group means that none is to be open.
bool GroupLandscapeGameWidget::stepTowardsGroup(int side, const std::string& group, bool atOnce)
{
    const TableSide& shown = sides[side];
    if (!shown.isComplete())
        return true;
    if (!shown.showsGame())
    {
        showPane(side, "game", "crossfade2");
        return false;
    }
    const std::string current = shown.getOpenGroup();
    if (current == group)
        return true;
    if (current.empty())
        openGroup(shown.groups, group, atOnce);
    else
        closeGroup(shown.elements, group, atOnce);
    return false;
}

void GroupLandscapeGameWidget::showGroupsInPanes(const std::string& left, const std::string& right, bool atOnce)
{
    showGroupInPane(Left, left, atOnce);
    showGroupInPane(Right, right, atOnce);
}

void GroupLandscapeGameWidget::showHintPair(const Game::ElementInfo& first, const Game::ElementInfo& second)
{
    deselect();
    showGroupWithElement(Left, first.group, first.name);
    showGroupWithElement(Right, second.group, second.name);

    PendingAction reaction;
    reaction.react = true;
    reaction.sides[Left].element = first.name;
    reaction.sides[Right].element = second.name;
    queueAction(reaction);
}
