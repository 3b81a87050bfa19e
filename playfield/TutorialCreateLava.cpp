/*
 * Guides a player by arrows to a first reaction and then to its result. Events move the state from
 * Waiting to ElementFound, and step() draws the arrow that fits, but only while the screen is at
 * rest. It serves two kinds of playfield: a table with two sides, read through View, and an
 * upright one with two panels. Each step looks afresh at what is open and selected instead of
 * remembering the player's path, so groups may be opened and closed in any order.
 */
#include "playfield/TutorialCreateLava.h"

#include "core/Config.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/landscape/BaseGroupLandscapeWidgetElements.h"
#include "playfield/landscape/GroupLandscapeWidgetGroups.h"
#include "playfield/portrait/LayoutGroups.h"
#include "ui/ChangeWidgetController.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

using Table = BaseGroupLandscapeGameWidget;

// One side of the table, as the player sees it.
struct TutorialCreateLava::View
{
    // Both pointers stay null when the side shows something else, and the callers then draw no
    // arrow for it. A hidden widget counts as absent.
    View(const Table& table, int side)
    {
        const PaneControllerWidget* pane = table.getPane(side);
        Widget* page = pane && pane->isPaneOpen("game") ? pane->getPane("game") : nullptr;
        if (!page)
            return;    // it shows the log, or a search
        groups = page->findChildOf<GroupLandscapeWidgetGroups>("groups");
        elements = page->findChildOf<BaseGroupLandscapeWidgetElements>("elements");
        if (groups && !groups->isVisible())
            groups = nullptr;
        if (elements && !elements->isVisible())
            elements = nullptr;
    }

    GroupLandscapeWidgetGroups* groups = nullptr;            // when it shows them
    BaseGroupLandscapeWidgetElements* elements = nullptr;    // when it shows them
};

TutorialCreateLava::TutorialCreateLava()
{
    listenTo({"event_element_down", "event_element_up", "event_element_selected", "event_element_reaction",
              "event_widget_did_change", "event_group_layout_changed"});
}

void TutorialCreateLava::load(const TiXmlElement* element)
{
    // The present value is handed over as the fallback, so an attribute left out keeps the default
    // from the class.
    finalElement = getXmlAttribute(element, "final_element", finalElement);
    firstElement = getXmlAttribute(element, "first_element", firstElement);
    secondElement = getXmlAttribute(element, "second_element", secondElement);
    firstGroup = getXmlAttribute(element, "first_group", firstGroup);
    secondGroup = getXmlAttribute(element, "second_group", secondGroup);
    TutorialCondition::load(element);
}

bool TutorialCreateLava::onEvent(const Event& event)
{
    // Arrows belong to one game only; in another they go at the next event, whatever it is.
    if (gameFlow()->getCurrentGameName() != "main_game_1")
        arrows.removeArrows();
    if (event.name == "event_element_down")
    {
        arrows.removeArrows();    // out of the way of what is dragged
        // The base class does not hear of this event, so it can't answer it with a new arrow
        // during the drag.
        return false;
    }
    if (state == Waiting && event.name == "event_element_reaction")
        state = ElementFound;    // whatever it was: the player knows how it goes
    // The reaction is passed on as well, after the state has changed, so the base class already
    // meets the new state.
    return TutorialCondition::onEvent(event);
}

namespace
{
// Finds out which kind of playfield is on the screen. At most one pointer is set; both are null on
// other screens.
struct ShownPlayfield
{
    ShownPlayfield()
    {
        Layout* const screen = getCurrentLayout();
        upright = dynamic_cast<LayoutGroups*>(screen);
        table = screen && !upright ? screen->findChildOf<Table>("game") : nullptr;
    }
    bool isAtRest() const
    {
        const ChangeWidgetController* screens = getNavigation();
        // Without any playfield this is false. step() relies on it: once at rest and not upright,
        // table can't be null.
        const bool isStill = upright ? !upright->isMoving() : table && !table->isAnimating();
        return isStill && screens->isSettled();
    }

    LayoutGroups* upright;
    const Table* table;    // null when there is an upright one
};
}

bool TutorialCreateLava::check()
{
    // Movement clears the flag, and only a step() at rest sets it again. An arrow placed before a
    // group slid away thus doesn't pass for current.
    fresh = fresh && ShownPlayfield().isAtRest();    // what the arrows point at is on its way
    return TutorialCondition::check();
}

void TutorialCreateLava::step()
{
    const ShownPlayfield playfield;
    if (!playfield.isAtRest())
        return;

    fresh = true;
    const Game* game = gameFlow()->getCurrentGame();
    // Two ways to the end: the new element was pointed out by an earlier step, or the player
    // already has the final element and needs no lesson.
    if (state == ElementShown || (state == Waiting && game->isElementReady(finalElement)))
        complete();
    else if (playfield.upright)
        guideUpright(*playfield.upright);
    else
        guide(*playfield.table);
}

void TutorialCreateLava::complete()
{
    completeActions();
    saveGame();
    config().setBool("tutorial_complete", true);
    sendEvent("event_tutorial_complete", this);
}

// On the table with two sides

void TutorialCreateLava::guide(const Table& table)
{
    if (state == ElementFound)
        showNewElement(table);
    else if (state == Waiting)
        showWayToReaction(table);
}

// Takes the left side first: closed groups get an arrow to firstGroup, a wrong open group is to be
// closed, and only with firstGroup open does the right side matter. With the defaults, the player
// is led to "Fire" on the left and then to "Earth" on the right.
void TutorialCreateLava::showWayToReaction(const Table& table)
{
    const View left(table, Table::Left);
    if (left.groups)
    {
        Widget* const counter = getCurrentLayout()->findChild("status_bar_elements", true);
        arrows.showArrowAtWidget("arrow_goal", "TUTORIAL_GOAL", TutorialDirection::UpRight, counter);
        arrows.showArrowAtWidget("arrow_group_expand", "TUTORIAL_TAP_GROUP_TO_EXPAND", TutorialDirection::LeftUp,
                                 left.groups->findChild(firstGroup));
    }
    else if (left.elements && left.elements->getGroup() != firstGroup)
        askToClose(*left.elements);
    else if (left.elements)
        showWayInSecondSide(table, left);
}

void TutorialCreateLava::askToClose(BaseGroupLandscapeWidgetElements& elements)
{
    // The property is a text, "0" when it was never set. A value of "1" already keeps this arrow
    // away.
    const bool hasHint = ofToInt(getPropertyOr(gameFlow()->getCurrentGame(), "HINT_USED", "0")) > 0;
    if (!hasHint)    // or it may have opened the group
        arrows.showArrowAtWidget("arrow_group_collapse", "TUTORIAL_TAP_GROUP_TO_COLLAPSE", TutorialDirection::LeftDown,
                                 elements.findChild("group", true));    // over its own side, not over the other one
}

void TutorialCreateLava::showWayInSecondSide(const Table& table, const View& left)
{
    // Here firstGroup is open on the left. The right side goes through the same cases with
    // secondGroup.
    const View right(table, Table::Right);
    if (right.groups)
        return arrows.showArrowAtWidget("arrow_group_expand", "TUTORIAL_TAP_GROUP_TO_EXPAND",
                                        TutorialDirection::RightUp, right.groups->findChild(secondGroup));
    if (!right.elements)
        return;
    if (right.elements->getGroup() != secondGroup)
        return askToClose(*right.elements);

    // Only firstElement as the selection turns the arrow to the right side. With nothing or
    // another element selected, it points to firstElement again.
    const BaseElementImage* selected = table.getSelectedElement();
    if (selected && selected->getElementName() == firstElement)
        arrows.showArrowAtWidget("arrow_element", "TUTORIAL_TAP_ELEMENT", TutorialDirection::RightUp,
                                 right.elements->findElement(secondElement));
    else
        arrows.showArrowAtWidget("arrow_element", "TUTORIAL_TAP_ELEMENT", TutorialDirection::LeftUp,
                                 left.elements->findElement(firstElement));
}

void TutorialCreateLava::showNewElement(const Table& table)
{
    // New elements are marked at the groups, so this waits until the left side shows them. The
    // state stays ElementFound until then, and each later step tries again.
    const View left(table, Table::Left);
    if (!left.groups)
        return;
    const Game* game = gameFlow()->getCurrentGame();
    for (const std::string& group : left.groups->getGroupNames())
    {
        // The first group with anything new gets the arrow; the rest are passed over.
        if (game->newElements.get(group) == 0)
            continue;
        arrows.showArrowAtWidget("arrow_group_expand", "TUTORIAL_NOTE_NEW_ELEMENT", TutorialDirection::LeftUp,
                                 left.groups->findChild(group), {13, -10, 0});    // beside its badge
        // The next step() completes the tutorial, so the arrow has its time on the screen before
        // that.
        state = ElementShown;
        return;
    }
}

// On the upright playfield

static ofRectangle getPlace(LayoutGroups& screen, const Widget& widget)
{
    // A widget's rectangle is relative to this ground. With the ground at (0, 40), a widget at
    // (10, 20) lies at (10, 60) on the screen; its size stays. Without a ground nothing is added.
    const Widget* ground = screen.findChild("game", true);    // on which everything is drawn
    const ofPoint corner = ground ? ground->getPosition() : ofPoint();
    const ofRectangle& rect = widget.getRect();
    return {rect.x + corner.x, rect.y + corner.y, rect.width, rect.height};
}

void TutorialCreateLava::guideUpright(LayoutGroups& screen)
{
    if (state == Waiting)
        return showWayToReaction(screen);
    if (state != ElementFound)
        return;
    // An open panel means that the player went to look, so here the tutorial ends without passing
    // through ElementShown.
    if (screen.getPanel(LeftSide).isOpen() || screen.getPanel(RightSide).isOpen())
        return complete();
    // The message names the group to point at; when it is empty, firstGroup stands in.
    const std::string group = getMessageQueue()->getMessage("END_REACTION");
    if (const GroupImage* image = screen.getGroupImage(group.empty() ? firstGroup : group))
        arrows.showArrowAt("arrow_group_expand", "TUTORIAL_NOTE_NEW_ELEMENT", TutorialDirection::Left,
                           getPlace(screen, *image));
}

void TutorialCreateLava::showWayToReaction(LayoutGroups& screen)
{
    const auto pointAtGroup = [&](const std::string& group, TutorialDirection direction)
    {
        if (const GroupImage* image = screen.getGroupImage(group))
            arrows.showArrowAt("arrow_group_expand", "TUTORIAL_TAP_GROUP_TO_EXPAND", direction,
                               getPlace(screen, *image));
    };
    const GroupPanel &left = screen.getPanel(LeftSide), &right = screen.getPanel(RightSide);
    if (!left.isOpen() && !right.isOpen())
        return pointAtGroup(firstGroup, TutorialDirection::Left);

    // When neither panel holds firstGroup, first falls to the right one. The cases below therefore
    // check its name again.
    const bool isFirstLeft = left.getGroupName() == firstGroup;
    const GroupPanel &first = isFirstLeft ? left : right, &second = isFirstLeft ? right : left;
    if (first.getGroupName() == firstGroup && !second.isOpen())
        return pointAtGroup(secondGroup, isFirstLeft ? TutorialDirection::Right : TutorialDirection::Left);
    if (first.getGroupName() == firstGroup && second.getGroupName() == secondGroup)
    {
        // Once firstElement is selected the arrow moves to the other panel. If the element isn't
        // found there, no arrow is drawn, but the return still keeps the closing arrow away.
        const bool hasFirst = screen.isElementSelected(firstElement);
        if (const Widget* element = hasFirst ? second.find(secondElement) : first.find(firstElement))
            arrows.showArrowAt("arrow_element", "TUTORIAL_TAP_ELEMENT", TutorialDirection::Up,
                               getPlace(screen, *element));
        return;
    }

    // What remains is a wrong open group. With "Water" left and "Fire" right, the left one is to
    // close; with "Fire" left and "Water" right, the right one. If both are wrong the left goes
    // first, and the next step deals with the other.
    const bool closesLeft = left.isOpen() && !isFirstLeft;
    arrows.showArrowAt("arrow_group_collapse", "TUTORIAL_TAP_GROUP_TO_COLLAPSE",
                       closesLeft ? TutorialDirection::Left : TutorialDirection::Right,
                       getPlace(screen, (closesLeft ? left : right).header));
}
