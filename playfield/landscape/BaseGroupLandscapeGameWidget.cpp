/*
 * Runs the two-sided table: the TableSide objects move the panes, hand deals with drags and the
 * selection, and a queue holds what has to wait for the panes. update drives it all: hand and the
 * child widgets advance first, and once both sides rest the action at the front of the queue takes
 * its next step. An opened search result and the end of a hint put their follow-up into that queue
 * instead of acting in the midst of a movement. willAppear binds the sides to their panes and
 * didDisappear unbinds them, so methods check what a side has before they use it.
 */
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"

#include "core/Application.h"
#include "core/Config.h"
#include "framework/ScreenMetrics.h"
#include "game/state/GameFlow.h"
#include "game/widgets/AlphabetWidget.h"
#include "playfield/ReactionAttempt.h"
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"
#include "playfield/landscape/GroupLandscapeWidgetGroups.h"
#include "ui/CommandHandler.h"
#include "ui/Layout.h"
#include "ui/Screens.h"
#include "ui/WidgetTree.h"

#include <algorithm>

static constexpr double openingTime = 200;
static constexpr double hintTime = 700;
static const std::array<std::string, 2> sideNames = {"left", "right"};

// Appearing

void BaseGroupLandscapeGameWidget::willAppear()
{
    Widget::willAppear();
    for (const int side : {Left, Right})
        sides[side].bind(findChildOf<PaneControllerWidget>(sideNames[side]), this);
    hand.appear();
    for (const int side : {Left, Right})
        if (JButton* button = findSearchButton(side))
            button->delegate = this;
    hearWhileShown({"e_open_group"});
}

void BaseGroupLandscapeGameWidget::didDisappear()
{
    // The blocker is a child of the screen's layout and not of this widget, so it would stay there
    // after the table has gone.
    inputBlocker.removeFromParent();
    for (TableSide& side : sides)
        side.unbind();
    hand.disappear();
    Widget::didDisappear();
}

// Frames

bool BaseGroupLandscapeGameWidget::isAnimating() const
{
    return std::ranges::any_of(sides, &TableSide::isAnimating);
}

void BaseGroupLandscapeGameWidget::update(double elapsedMs)
{
    // Read before anything moves, to tell the frame in which the sides come to rest from those in
    // which they rested already.
    const bool wasMoving = isAnimating();
    hand.update(elapsedMs);
    Widget::update(elapsedMs);
    if (isAnimating())
        return;
    const bool isDone = runPendingAction();
    // If the queue starts a further movement, runPendingAction returns false and the pause between
    // the two movements is not announced.
    if (wasMoving && isDone)
    {
        dispatchCommand(Command("grp_layout_changed", {}, "layout_groups"));
        sendEvent("event_group_layout_changed", this);
    }
}

void BaseGroupLandscapeGameWidget::resetTouches()
{
    hand.cancel();
    Widget::resetTouches();
}

// A box that opens during a drag takes the pointer.
void BaseGroupLandscapeGameWidget::touchCancelled(const ofPoint& point)
{
    Widget::touchCancelled(point);
    if (hand.isDragging())
        resetTouches();
}

// Groups and panes

void BaseGroupLandscapeGameWidget::openGroup(GroupLandscapeWidgetGroups* groups, const std::string& group, bool atOnce)
{
    const GameFlow* flow = gameFlow();
    if (Game* game = flow ? flow->getCurrentGame() : nullptr)
        game->lookAtGroup(group);
    // The side is found by its groups widget. A pointer that belongs to neither side still tells
    // the game which group is looked at, but moves nothing.
    const auto side = std::ranges::find(sides, groups, &TableSide::groups);
    if (side != sides.end() && side->elements)
        side->openGroup(group, atOnce ? 0 : openingTime);
}

void BaseGroupLandscapeGameWidget::closeGroup(BaseGroupLandscapeWidgetElements* elements, const std::string& group,
                                              bool atOnce)
{
    // The common ancestor is the pane itself just when the selected icon lies inside it; a
    // selection on the other side stays.
    if (getSelectedElement() && findCommonAncestor(getSelectedElement(), elements) == elements)
        deselect();
    if (const auto side = std::ranges::find(sides, elements, &TableSide::elements); side != sides.end())
        side->closeGroup(group, atOnce ? 0 : openingTime);
    hand.endDrag();
}

void BaseGroupLandscapeGameWidget::showGroupInPane(int side, const std::string& group, bool atOnce)
{
    const TableSide& shown = sides[side];
    if (!shown.isComplete())
        return;
    if (!shown.showsGame())
        showPane(side, "game", "crossfade2");
    // With "fire" open and "water" wanted, fire closes in no time and water then opens over 200
    // ms, or at once if atOnce is set.
    const std::string current = shown.getOpenGroup();
    if (current == group)
        return;
    if (!current.empty())
        closeGroup(shown.elements, group, true);    // two movements at a time would get in each other's way
    openGroup(shown.groups, group, atOnce);
}

void BaseGroupLandscapeGameWidget::openGroupAtOnce(int side, const std::string& group)
{
    if (!sides[side].isComplete())
        return;
    // The group is put in before the pane is switched, so that the crossfade already leads to it.
    sides[side].showGroup(group);
    if (!sides[side].showsGame())
        showPane(side, "game", "crossfade2");
}

void BaseGroupLandscapeGameWidget::showGroupsAtOnce()
{
    for (const int side : {Left, Right})
        if (PaneControllerWidget* pane = sides[side].pane; pane && !pane->isPaneOpen("game"))
        {
            showPane(side, "game");
            pane->update(0);
        }
}

void BaseGroupLandscapeGameWidget::showPane(int side, const std::string& pane, const std::string& transition)
{
    // A switch to "game" drops the selection too, so an element selected before the switch would
    // lose it again; openFoundElement therefore queues its selection.
    if (side == selectionSide && pane != "elements")
        deselect();
    if (sides[side].pane)
        sides[side].pane->switchPane(pane, transition);
}

void BaseGroupLandscapeGameWidget::onPaneChanged()
{
    hand.endDrag();
    // The call doesn't say which side has changed, so both buttons are set.
    for (const int side : {Left, Right})
        if (JButton* button = findSearchButton(side))
            button->setState(showsSearch(side) ? "close" : "");
}

// The hint of an element counts, too: the same button closes it.
bool BaseGroupLandscapeGameWidget::showsSearch(int side) const
{
    const PaneControllerWidget* pane = sides[side].pane;
    return pane && (pane->isPaneOpen("search_panel") || pane->isPaneOpen("hint1"));
}

JButton* BaseGroupLandscapeGameWidget::findSearchButton(int side)
{
    return findChildOf<JButton>("search_button_" + sideNames[side]);
}

void BaseGroupLandscapeGameWidget::buttonClicked(JButton* button)
{
    for (const int side : {Left, Right})
    {
        const PaneControllerWidget* pane = sides[side].pane;
        // A click during a switch is dropped, since which pane is open, and so whether to open or
        // to go back, is just changing.
        if (button != findSearchButton(side) || !pane || pane->isSwitching())
            continue;
        showPane(side, showsSearch(side) ? "back" : "search_panel", "crossfade2");
    }
}

bool BaseGroupLandscapeGameWidget::onEvent(const Event& event)
{
    const auto* words = event.data.as<std::vector<std::string>>();
    // The words are the group and then the side: {"water", "right"} goes to the right, as does any
    // second word but "left". While the hand is busy the event is turned down and not kept for
    // later.
    if (event.name != "e_open_group" || !words || words->size() < 2 || !hand.isAtRest())
        return false;
    stepTowardsGroup((*words)[1] == sideNames[Left] ? Left : Right, (*words)[0], false);
    return true;
}

// The queue

void BaseGroupLandscapeGameWidget::closeAllGroups()
{
    // Open with an empty group means that the side takes part and has to end up with no group
    // open.
    queueGroupOpening(true, "", true, "");
}

void BaseGroupLandscapeGameWidget::queueGroupOpening(bool openLeft, const std::string& leftGroup, bool openRight,
                                                     const std::string& rightGroup)
{
    queueAction({.sides = {{{openLeft, leftGroup, ""}, {openRight, rightGroup, ""}}}});
}

void BaseGroupLandscapeGameWidget::queueElementSelection(const std::string& element, int side)
{
    // Neither side is marked open, so there is no step to wait for: the selection happens once the
    // sides rest and the earlier actions are done. side indexes the array and has to be Left or
    // Right.
    PendingAction action;
    action.sides[side].element = element;
    queueAction(action);
}

bool BaseGroupLandscapeGameWidget::runPendingAction()
{
    if (pendingActions.empty())
        return true;

    // A copy, because pop_front destroys the queued action while its names are still needed.
    const PendingAction action = pendingActions.front();
    bool isThere = true;
    // &= doesn't stop at the first false, so both sides move at the same time. The action stays at
    // the front and is tried again whenever the sides rest, until both are where it wants them.
    for (const int side : {Left, Right})
        if (action.sides[side].open)
            isThere &= stepTowardsGroup(side, action.sides[side].group, false);
    if (!isThere)
        return false;

    pendingActions.pop_front();
    if (action.react)
    {
        // An element that can't be found makes tryReaction return false, so the hint ends just as
        // it does when the two don't react.
        if (!tryReactionByNames(action.sides[Left].element, action.sides[Right].element))
            endHintPresentation();
        return true;
    }
    for (const int side : {Left, Right})
        selectElementByName(side, action.sides[side].element);
    return true;
}

bool BaseGroupLandscapeGameWidget::tryReactionByNames(const std::string& left, const std::string& right)
{
    return tryReaction(sides[Left].findElement(left), sides[Right].findElement(right));
}

void BaseGroupLandscapeGameWidget::selectElementByName(int side, const std::string& element)
{
    if (BaseElementImage* image = sides[side].findElement(element))
        selectElement(image);
}

// Elements

void BaseGroupLandscapeGameWidget::selectElement(BaseElementImage* image)
{
    if (!image)
        return deselect();
    hand.select(*image);
    // An image outside both element panes, such as one in a search, leaves selectionSide as it
    // was.
    for (const int side : {Left, Right})
        if (sides[side].elements && findCommonAncestor(image, sides[side].elements) == sides[side].elements)
            selectionSide = side;
}

BaseElementImage* BaseGroupLandscapeGameWidget::findElementUnder(Widget& copy, float& overlap) const
{
    // The first hit wins: open groups before searches and left before right, even if the copy
    // covers more of a later one.
    for (const TableSide& side : sides)
        if (BaseElementImage* element = side.findElementUnder(copy, overlap))
            return element;
    for (const TableSide& side : sides)
        if (const AlphabetWidget* search = side.getOpenSearch())
            if (BaseElementImage* element = search->findItemUnder(copy, &overlap))
                return element;
    return nullptr;
}

bool BaseGroupLandscapeGameWidget::openFoundElement(BaseElementImage* image)
{
    const Game::ElementInfo* const info = image ? image->getElementInfo() : nullptr;
    for (const int side : {Left, Right})
    {
        AlphabetWidget* const search = sides[side].getOpenSearch();
        if (!info || !search || findCommonAncestor(image, search) != search)
            continue;
        openGroupAtOnce(side, info->group);
        // Queued, because the pane may still be fading in, and by name, because the tapped icon
        // belongs to the search and not to the group.
        queueElementSelection(info->name, side);
        return true;
    }
    return false;
}

bool BaseGroupLandscapeGameWidget::tryReaction(BaseElementImage* first, BaseElementImage* second)
{
    if (!first || !second)
        return false;
    const auto describe = [](BaseElementImage& image)
    {
        const ofPoint corner = convertPointFromWidget({}, nullptr, &image);
        const ofRectangle& size = image.getBounds();
        return ReactionMessage::Element{image.getElementName(), {corner.x, corner.y, size.width, size.height}};
    };
    const Config* config = Application::instance()->getConfig();
    const int manaForGroup = config->getSignedInt("initgame_params_new_group_reward");
    const AttemptOutcome outcome = attemptReaction(describe(*first), describe(*second), this, manaForGroup);

    // Only Reaction counts as success. Without a reaction both images shake; NoLight clears away a
    // hint that may be playing.
    if (outcome == AttemptOutcome::NoReaction)
        hand.shake(*first, *second);
    else if (outcome == AttemptOutcome::NoLight)
        endHintPresentation();
    return outcome == AttemptOutcome::Reaction;
}

// Hints

void BaseGroupLandscapeGameWidget::showGroupWithElement(int side, const std::string& group, const std::string& element)
{
    TableSide& shown = sides[side];
    Layout* screen = getCurrentLayout();
    if (!shown.isComplete() || !screen)
        return;

    const ScreenMetrics& metrics = ScreenMetrics::instance();
    // The blocker covers the whole screen and not just this side. It stays until
    // endHintPresentation or didDisappear takes it away.
    inputBlocker.setRect(metrics.toLogicalRect({0, 0, float(metrics.screenWidth), float(metrics.screenHeight)}));
    const int topmost = 2000;
    screen->addChild(&inputBlocker, topmost);
    if (!shown.showsGame())
    {
        showPane(side, "game", "crossfade2");
        shown.pane->update(0);
    }
    // The left side starts at 0 ms and the right one at 700 ms.
    shown.showElement(group, element, hintTime, side == Left ? 0 : hintTime);    // the right side follows the left one
}

// Nothing comes of it: the player goes on.
void BaseGroupLandscapeGameWidget::endHintPresentation()
{
    // closeAllGroups only queues the closing, so actions that already wait are carried out before
    // it.
    inputBlocker.removeFromParent();
    closeAllGroups();
}
