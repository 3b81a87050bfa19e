#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"

#include "core/Application.h"
#include "framework/ScreenMetrics.h"
#include "game/state/GameFlow.h"
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"
#include "playfield/landscape/GroupLandscapeWidgetGroups.h"
#include "ui/CommandHandler.h"
#include "ui/Layout.h"
#include "ui/WidgetTree.h"

#include <algorithm>

static constexpr double openingTime = 200;
static constexpr double hintTime = 700;
static constexpr int topmost = 2000;
static const std::array<std::string, 2> sideNames = {"left", "right"};

// Appearing

void BaseGroupLandscapeGameWidget::willAppear()
{
    Widget::willAppear();
    bindPane(Left);
    bindPane(Right);
    addChild(&dragLayer, topmost);
    dragLayer.setRect(getBounds());
    dragLayer.setVisible(false);
    for (const int side : {Left, Right})
        if (JButton* button = findSearchButton(side))
            button->delegate = this;
    EventDispatcher::instance().subscribe("e_open_group", this);
}

void BaseGroupLandscapeGameWidget::bindPane(int side)
{
    SidePane& bound = sides[side] = {};
    bound.pane = findChildOf<PaneControllerWidget>(sideNames[side]);
    if (!bound.pane)
        return;
    bound.pane->delegate = this;
    Widget* game = bound.pane->getPane("game");
    if (!game)
        return;

    bound.groups = game->findChildOf<GroupLandscapeWidgetGroups>("groups");
    if (bound.groups)
    {
        bound.groups->setVisible(true);
        bound.groups->delegate = this;
    }
    bound.elements = game->findChildOf<BaseGroupLandscapeWidgetElements>("elements");
    if (bound.elements)
    {
        bound.elements->setVisible(!bound.groups);
        bound.elements->delegate = this;
    }
}

void BaseGroupLandscapeGameWidget::didDisappear()
{
    inputBlocker.removeFromParent();
    unbindPanes();
    EventDispatcher::instance().unsubscribeAll(this);
    endDrag();
    deselect();
    effects.clear();
    dragLayer.removeFromParent();
    Widget::didDisappear();
}

void BaseGroupLandscapeGameWidget::unbindPanes()
{
    for (const SidePane& side : sides)
    {
        if (side.pane)
            side.pane->delegate = nullptr;
        if (side.elements)
            side.elements->setGroup("");    // the next time the player finds all groups closed
    }
}

// Frames

bool BaseGroupLandscapeGameWidget::isAnimating() const
{
    for (const SidePane& side : sides)
        if ((side.pane && side.pane->isSwitching()) || (side.groups && side.groups->isAnimating()) ||
            (side.elements && side.elements->isAnimating()))
            return true;
    return false;
}

void BaseGroupLandscapeGameWidget::update(double elapsedMs)
{
    if (GameFlow* flow = gameFlow())
        flow->update(elapsedMs);

    const bool wasMoving = isAnimating();
    effects.update(elapsedMs);
    landIfHome();
    Widget::update(elapsedMs);
    if (isAnimating())
        return;
    const bool isDone = runPendingAction();
    if (wasMoving && isDone)
    {
        dispatchCommand(Command("grp_layout_changed", {}, "layout_groups"));
        sendEvent("event_group_layout_changed", this);
    }
}

// Groups and panes

std::string BaseGroupLandscapeGameWidget::getOpenGroup(const SidePane& side)
{
    return side.elements && side.elements->isVisible() ? side.elements->getGroup() : "";
}

GroupLandscapeWidgetGroups*
BaseGroupLandscapeGameWidget::groupListOf(const BaseGroupLandscapeWidgetElements* elements) const
{
    const auto side = std::ranges::find(sides, elements, &SidePane::elements);
    return side == sides.end() ? nullptr : side->groups;
}

BaseGroupLandscapeWidgetElements*
BaseGroupLandscapeGameWidget::elementPaneOf(const GroupLandscapeWidgetGroups* groups) const
{
    const auto side = std::ranges::find(sides, groups, &SidePane::groups);
    return side == sides.end() ? nullptr : side->elements;
}

// Where the group's button stands while the group is open.
static ofRectangle getTargetRect(BaseGroupLandscapeWidgetElements& elements, GroupLandscapeWidgetGroups& groups)
{
    const ofRectangle place = elements.getPlaceholderRect();
    const ofPoint corner = convertPointToWidget(rectPosition(place), &elements, &groups);
    return {corner.x, corner.y, place.width, place.height};
}

void BaseGroupLandscapeGameWidget::openGroup(GroupLandscapeWidgetGroups* groups, const std::string& group, bool atOnce)
{
    const GameFlow* flow = gameFlow();
    if (Game* game = flow ? flow->getCurrentGame() : nullptr)
        game->lookAtGroup(group);

    BaseGroupLandscapeWidgetElements* elements = elementPaneOf(groups);
    if (!elements)
        return;
    elements->setGroup(group);
    if (groups)
    {
        const double duration = atOnce ? 0 : openingTime;
        groups->set("current_group", group);
        groups->playOpenEffect(group, getTargetRect(*elements, *groups), duration);
        elements->playOpenEffect(duration);
    }
    elements->setVisible(true);
}

void BaseGroupLandscapeGameWidget::closeGroup(BaseGroupLandscapeWidgetElements* elements, const std::string& group,
                                              bool atOnce)
{
    if (selectedElement && findCommonAncestor(selectedElement.get(), elements) == elements)
        deselect();
    if (GroupLandscapeWidgetGroups* groups = groupListOf(elements))
    {
        const double duration = atOnce ? 0 : openingTime;
        groups->set("current_group", "");
        groups->playCloseEffect(group, getTargetRect(*elements, *groups), duration);
        elements->playCloseEffect(duration);
    }
    endDrag();
}

void BaseGroupLandscapeGameWidget::showGroupInPane(int side, const std::string& group, bool atOnce)
{
    const SidePane& shown = sides[side];
    if (!shown.pane || !shown.elements)
        return;
    if (!shown.pane->isPaneOpen("game"))
        showPane(side, "game", "crossfade2");
    const std::string current = getOpenGroup(shown);
    if (current == group)
        return;
    if (!current.empty())
        closeGroup(shown.elements, group, true);    // two movements at a time would get in each other's way
    openGroup(shown.groups, group, atOnce);
}

void BaseGroupLandscapeGameWidget::openGroupAtOnce(int side, const std::string& group)
{
    const SidePane& shown = sides[side];
    if (!shown.pane || !shown.elements)
        return;
    shown.elements->setGroup(group);
    selectedElement = nullptr;
    if (shown.groups)
        shown.groups->setVisible(false);
    shown.elements->setVisible(true);
    shown.elements->playOpenEffect(0);
    if (!shown.pane->isPaneOpen("game"))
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
    if (JButton* button = findSearchButton(side))
    {
        const bool staysInSearch = pane == "log_panel" && lastPaneName == "search_panel" && button->getState().empty();
        button->setState(pane == "search_panel" || pane == "hint1" || staysInSearch ? "close" : "");
    }
    if (side == selectionSide && pane != "elements")
        deselect();
    if (sides[side].pane)
        sides[side].pane->switchPane(pane, transition);
    if (pane != "log_panel")
        lastPaneName = pane;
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
        if (button != findSearchButton(side) || !pane || pane->isSwitching())
            continue;
        const bool opens = !pane->isPaneOpen("search_panel") && !pane->isPaneOpen("hint1");
        showPane(side, opens ? "search_panel" : "back", "crossfade2");
    }
}

bool BaseGroupLandscapeGameWidget::onEvent(const Event& event)
{
    const auto* words = event.data.as<std::vector<std::string>>();
    if (event.name != "e_open_group" || !words || words->size() < 2 || !effects.isFinished())
        return false;
    stepTowardsGroup((*words)[1] == sideNames[Left] ? Left : Right, (*words)[0], false);
    return true;
}

// The queue

void BaseGroupLandscapeGameWidget::closeAllGroups()
{
    queueGroupOpening(true, "", true, "");
}

void BaseGroupLandscapeGameWidget::queueGroupOpening(bool openLeft, const std::string& leftGroup, bool openRight,
                                                     const std::string& rightGroup)
{
    queueAction({.sides = {{{openLeft, leftGroup, ""}, {openRight, rightGroup, ""}}}});
}

void BaseGroupLandscapeGameWidget::queueElementSelection(const std::string& element, int side)
{
    PendingAction action;
    action.sides[side].element = element;
    queueAction(action);
}

bool BaseGroupLandscapeGameWidget::runPendingAction()
{
    if (pendingActions.empty())
        return true;

    const PendingAction action = pendingActions.front();
    bool isThere = true;
    for (const int side : {Left, Right})
        if (action.sides[side].open)
            isThere &= stepTowardsGroup(side, action.sides[side].group, false);
    if (!isThere)
        return false;

    pendingActions.pop_front();
    if (action.react)
    {
        if (!tryReactionByNames(action.sides[Left].element, action.sides[Right].element))
            endHintPresentation();
        return true;
    }
    for (const int side : {Left, Right})
        selectElementByName(side, action.sides[side].element);
    return true;
}

BaseElementImage* BaseGroupLandscapeGameWidget::findElement(int side, const std::string& element) const
{
    return sides[side].elements ? sides[side].elements->findElement(element) : nullptr;
}

bool BaseGroupLandscapeGameWidget::tryReactionByNames(const std::string& left, const std::string& right)
{
    return tryReaction(findElement(Left, left), findElement(Right, right));
}

void BaseGroupLandscapeGameWidget::selectElementByName(int side, const std::string& element)
{
    if (BaseElementImage* image = findElement(side, element))
        selectElement(image);
}

// Hints

void BaseGroupLandscapeGameWidget::showGroupWithElement(int side, const std::string& group, const std::string& element)
{
    const SidePane& shown = sides[side];
    Layout* screen = Application::instance()->getCurrentLayout();
    if (!shown.pane || !shown.elements || !screen)
        return;

    const ScreenMetrics& metrics = ScreenMetrics::instance();
    inputBlocker.setRect(metrics.toLogicalRect({0, 0, float(metrics.screenWidth), float(metrics.screenHeight)}));
    screen->addChild(&inputBlocker, topmost);
    if (!shown.pane->isPaneOpen("game"))
    {
        showPane(side, "game", "crossfade2");
        shown.pane->update(0);
    }

    // The right side follows the left one.
    const double delay = side == Left ? 0 : hintTime;
    shown.elements->setGroup(group);
    selectedElement = nullptr;
    if (shown.groups)
    {
        shown.groups->layoutChildren();
        shown.groups->setVisible(true);
        shown.elements->setVisible(false);
        shown.groups->playOpenEffect(group, getTargetRect(*shown.elements, *shown.groups), hintTime, delay);
    }
    shown.elements->playOpenWithElementEffect(element, hintTime, delay);
}

// Nothing came of the hint: the player goes on.
void BaseGroupLandscapeGameWidget::endHintPresentation()
{
    inputBlocker.removeFromParent();
    closeAllGroups();
}
