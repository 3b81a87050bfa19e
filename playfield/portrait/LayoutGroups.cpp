/*
 * Turns pointer input, commands and events into steps of the transitions, and drives them frame by
 * frame. A tap on a group or header starts a movement on the stage; update notices its end, lets
 * the transitions take their new state, and then serves waiting requests and sets the buttons.
 * Drags and selected elements belong to the hand, which gets the pointer only when no widget of
 * the layout has taken the press. On each appearance the open groups are kept or forgotten before
 * the transitions choose their first scene.
 */
#include "playfield/portrait/LayoutGroups.h"

#include "core/Application.h"
#include "core/CSVParser.h"
#include "core/JEvent.h"
#include "core/Strings.h"
#include "game/state/Announcements.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "media/sound/SoundManager.h"
#include "playfield/Playfield.h"
#include "playfield/portrait/GroupsDrawer.h"
#include "playfield/statusbar/StatusBar.h"
#include "progression/hints/ArtHintItem.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

#include <utility>

GroupImage* LayoutGroups::getGroupImage(const std::string& group) const
{
    const auto image = stage.getOverview().find(group);
    return image == stage.getOverview().end() ? nullptr : image->second.get();
}

// Appearing

void LayoutGroups::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Layout::loadFromXml(basePath, element);
    attachCompanions(*this);
}

// Where the result screen has left the groups.
static GroupArranger::Rects takeStartRects()
{
    CSVParser lines;
    lines.parse(getMessageQueue()->getMessage("GROUPS_INITIAL"));
    GroupArranger::Rects rects;
    for (int row = 0; row < lines.getRowCount(); ++row)
    {
        const auto number = [&](int column) { return ofToFloat(lines.getField(column, row)); };
        // A row holds the group, x, y, width and height. If a group comes twice, its first row
        // counts.
        rects.try_emplace(lines.getField(0, row), ofRectangle{number(1), number(2), number(3), number(4)});
    }
    return rects;
}

void LayoutGroups::willAppear()
{
    Layout::willAppear();
    Widget::update(0);    // everything takes its place before the groups do
    // Has to come before the stage and the transitions appear, as both go by what is still open.
    forgetFormerGame();
    stage.appear();
    placeDrawer();
    hand.reset();
    stage.hoveredGroup.clear();
    gameFlow()->groupOpened = false;

    takeRequests();
    const Widget* field = findChild("field", true);
    // Without a "field" the groups may use the whole layout. What was requested above waits until
    // a movement has ended in update.
    transitions.appear(field ? field->getRect() : getBounds(), takeStartRects());

    switchStatusBar(*this, gameFlow()->getCurrentGame());
    showEpisodeName();
    updateButtons();
    processShowLocation();
    hearWhileShown({"e_open_group", "e_next_episode", "event_kill_hint_dialog", "event_artifact_use_hint",
                    "event_artifact_need_buy_hint"});
    if (Game* game = gameFlow()->getCurrentGame(); game && !game->canMakeReaction())
        Application::instance()->handleCommand("msg_box", {"no_enough_light"});
    announcePlayfield(*this);
    sendEvent("e_layout_groups_will_appear", this);
}

// Another game has other groups, and so has one that was started over.
void LayoutGroups::forgetFormerGame()
{
    const Game* const game = gameFlow()->getCurrentGame();
    // A closed side has nothing to lose. An open one may stay only while the game still counts its
    // group among the opened.
    const auto isStillThere = [&](Side side)
    { return !getPanel(side).isOpen() || (game && game->getOpenedGroups().contains(getPanel(side).getGroupName())); };
    // The new name is stored even if nothing else changes, so that the next appearance compares
    // with this one.
    const std::string formerPackage = std::exchange(shownPackage, gameFlow()->getCurrentGameName());
    if (formerPackage == shownPackage && isStillThere(LeftSide) && isStillThere(RightSide))
        return;
    transitions.reset();
    // Without this the panels would keep the former groups, and the stage would let them appear
    // again.
    stage.show({});
}

// The groups are drawn above what the layout shows in "game", and no further than "field" reaches.
void LayoutGroups::placeDrawer()
{
    if (findChild("groupsdrawer", true))
        return;
    Widget* game = findChild("game", true);
    Widget* drawer = (game ? game : this)->adopt(std::make_unique<GroupsDrawer>(stage, hand));
    const Widget* field = findChild("field");
    if (!field || field->clipMode == NoClip)
        return;
    const ofRectangle visible = field->clipMode == ClipToRect ? field->clipRect : field->getBounds();
    // The bounds of the drawer are not those of the field, so clipping to bounds becomes clipping
    // to a rectangle.
    drawer->clipMode = field->clipMode == ClipToBounds ? ClipToRect : field->clipMode;
    // The two may have different parents, so the rectangle goes from the field to global
    // coordinates and from there into those of the drawer.
    drawer->clipRect =
        drawer->getGlobalTransform().invert().transformRect(field->getGlobalTransform().transformRect(visible));
}

// An element that another screen leads to.
void LayoutGroups::takeRequests()
{
    const std::string element = getMessageQueue()->getMessage("SELECT_ELEMENT");
    const Game* game = gameFlow()->getCurrentGame();
    const Game::ElementInfo* info = game && !element.empty() ? game->getElement(element) : nullptr;
    if (!info)
        return;
    // An element that is not ready is offered by the hand instead of being selected. Its group is
    // shown in both cases.
    if (game->isElementReady(element))
        requests.selectElement(element);
    else
        hand.offer(element);
    requests.showGroup(info->group);
}

void LayoutGroups::didDisappear()
{
    hints.hide();
    // Removed so that the next appearance adds a new one, clipped to where the field is then.
    if (Widget* drawer = findChild("groupsdrawer", true))
        drawer->getParent()->removeChild(drawer);
    stage.disappear();
    Layout::didDisappear();
}

void LayoutGroups::updateButtons()
{
    // These follow the state, which changes only at the end of a movement: while the overview
    // comes in it is still Nothing, and "back" shows.
    for (const char* part : {"pause", "beside_overview", "closed_groups"})
        setChildVisible(part, getState() == Overview);
    setChildVisible("back", getState() != Overview);
}

void LayoutGroups::showEpisodeName()
{
    const Game* game = gameFlow()->getCurrentGame();
    setChildText(*this, "episode", true, game && game->isMainGame() ? gameFlow()->getCurrentGameName() : "");
}

// Frames

void LayoutGroups::update(double elapsedMs)
{
    showLogBadge(*this);
    Layout::update(elapsedMs);

    if (stage.update(elapsedMs))
    {
        // Sent before finish, so listeners still find the former state.
        sendEvent("event_group_layout_changed", this);
        transitions.finish();
        // Nothing is reached only by way of leaveOverview, whose groups are now outside.
        if (getState() == Nothing)
            Application::instance()->handleCommand("layout", {"back"});
        // Requests need the state that has just been reached, so they come after finish.
        requests.serve();
        updateButtons();
    }
    hand.update(elapsedMs);
}

// Groups

void LayoutGroups::closeOneOfTwo(Side side)
{
    hand.clearSelectedElement(side);
    transitions.closeOneOfTwo(side);
}

void LayoutGroups::closeGroup(Side side)
{
    hand.clearSelectedElement(side);
    transitions.closeGroup(side);
}

void LayoutGroups::closeBothGroups()
{
    hand.clearSelectedElement();
    transitions.closeBothGroups();
}

void LayoutGroups::onGroupTapped(const std::string& group, bool inLeftHalf)
{
    sendJsonEvent("e_user_interaction", this);
    if (Game* game = gameFlow()->getCurrentGame())
        game->lookAtGroup(group);
    // The half counts only for the first group. A second one goes opposite the open one, wherever
    // it was tapped.
    if (getState() == Overview)
        openGroup(inLeftHalf ? LeftSide : RightSide, group);
    else if (getState() == LeftOpen || getState() == RightOpen)
        openSecondGroup(getState() == LeftOpen ? RightSide : LeftSide, group);
    playSoundIfEnabled("group_open");
}

void LayoutGroups::tapHeader(Side side)
{
    sendJsonEvent("e_user_interaction", this);
    if (getState() == BothOpen)
        closeOneOfTwo(side);
    else
        closeGroup(side);
    playSoundIfEnabled("group_close");
}

// The pointer

bool LayoutGroups::touchDown(const ofPoint& point)
{
    return Layout::touchDown(point) || hand.press(point);
}

bool LayoutGroups::touchMoved(const ofPoint& point)
{
    const bool taken = Layout::touchMoved(point);
    // During a drag no group grows under the pointer.
    if (hand.isDragging())
        hand.move(point);
    else
        stage.hoveredGroup = stage.findGroup(point);
    return taken;
}

bool LayoutGroups::touchUp(const ofPoint& point)
{
    stage.hoveredGroup.clear();
    // Asked before the layout gets the release, since a button among the hints may close them. A
    // release that ends the hints must not also open a group behind them.
    const bool endsHints = hints.isShown();
    const bool taken = Layout::touchUp(point);
    if (endsHints)
        hints.hide();
    if (taken || endsHints)
        return true;

    // A drag comes first, or dropping an element on a picture would count as a tap. In a field
    // from 0 to 768 a tap at 379 is in the left half, one at 384 in the right.
    if (hand.isDragging())
        hand.release();
    else if (const std::string group = stage.findGroup(point); !group.empty())
        onGroupTapped(group, point.x < transitions.getField().getCenter().x);
    else if (const Side side = stage.findOpenGroup(point); side != NoSide)
        tapHeader(side);
    return false;
}

void LayoutGroups::touchCancelled(const ofPoint& point)
{
    Layout::touchCancelled(point);
    stage.hoveredGroup.clear();
    hand.cancel();
}

// Commands and events

void LayoutGroups::onBack()
{
    auto* pause = findChildOf<JButton>("pause");
    hints.hide();
    // In the overview going back means a pause, if the layout has such a button.
    if (getState() == Overview && pause)
        pause->click();
    else
        Layout::onBack();
}

bool LayoutGroups::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    // Only starts the way out; update leaves the layout once the groups are gone.
    if (name == "back")
        transitions.leaveOverview();
    if (name == "location")
        showNextLocation();
    if (name == "show_hints")
        hints.toggle();
    if (name != "2groups")
        return name == "location" || name == "show_hints";

    if (getState() == BothOpen)
        closeBothGroups();
    else if (getState() == LeftOpen || getState() == RightOpen)
        closeGroup(getState() == LeftOpen ? LeftSide : RightSide);
    else
        return false;
    return true;
}

bool LayoutGroups::onEvent(const Event& event)
{
    // A reset during that movement would stop it, and update would never see the end that leads
    // back.
    if (event.name == "e_next_episode" && !isMoving())    // the last episode leads out, which may have begun
        transitions.reset();
    if (event.name == "event_kill_hint_dialog")
        hints.hide();
    if (auto* row = event.data.as<ArtHintItem>(); row && event.name == "event_artifact_need_buy_hint")
        row->buyMore();
    if (const int kind = getHintKind(event))
        hints.use(kind);
    if (event.name != "e_open_group")
        return false;
    // The first word is the group, the second its side; any word but "left" means right. With
    // fewer than two words no group opens.
    if (const auto* words = event.data.as<std::vector<std::string>>(); words && words->size() > 1)
        openGroup((*words)[1] == "left" ? LeftSide : RightSide, (*words)[0]);
    return true;
}
