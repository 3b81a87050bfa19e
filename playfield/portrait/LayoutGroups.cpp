#include "playfield/portrait/LayoutGroups.h"

#include "core/Application.h"
#include "core/CSVParser.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "game/widgets/ElementImage.h"
#include "playfield/Hints.h"
#include "playfield/Playfield.h"
#include "playfield/portrait/GroupsDrawer.h"
#include "playfield/statusbar/StatusBar.h"
#include "progression/hints/ArtHintItem.h"
#include "progression/tutorials/GlowTutorial.h"
#include "shop/offers/ActionNotification.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JButton.h"

#include <utility>

LayoutGroups::LayoutGroups() = default;
LayoutGroups::~LayoutGroups() = default;

const Game::GroupMap& LayoutGroups::getOpenedGroups() const
{
    static const Game::GroupMap none;
    const Game* game = gameFlow()->getCurrentGame();
    return game ? game->getOpenedGroups() : none;
}

GroupImage* LayoutGroups::getGroupImage(const std::string& group) const
{
    const auto image = overview.find(group);
    return image == overview.end() ? nullptr : image->second.get();
}

// Appearing

void LayoutGroups::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Layout::loadFromXml(basePath, element);
    addGlowTutorials(*this);
    attachCompanions(*this);
    addActionNotification(*this);
}

void LayoutGroups::willAppear()
{
    Layout::willAppear();
    Widget::update(0);    // everything takes its place before the groups do
    for (GroupPanel& panel : panels)
        if (panel.isOpen())
            panel.appear();
    placeDrawer();
    dragged = dropTarget = selected = {};
    hoveredGroup.clear();
    shaking.clear();
    clock = 0;
    gameFlow()->groupOpened = false;

    prepareArranger();
    takeRequests();
    if (state == Nothing)
        showOverview();
    else
    {
        // As the player left it, with what has been found since.
        const GroupScene scene = arrange(transition ? transition->target : state);
        start(scene, scene, transition ? transition->target : state);
        transition->end = 0;
    }

    switchStatusBar(*this, gameFlow()->getCurrentGame());
    updateButtons();
    gameFlow()->processShowLocation();
    for (const char* event : {"e_open_group", "e_next_episode", "event_kill_hint_dialog"})
        EventDispatcher::instance().subscribe(event, this);
    if (Game* game = gameFlow()->getCurrentGame(); game && !game->canMakeReaction())
        dispatchCommand(Command("msg_box", {"no_enough_light"}, ""));
    announcePlayfield(*this);
    sendEvent("e_layout_groups_will_appear", this);
}

// The groups are drawn above what the layout shows in "game", and no further than "field" reaches.
void LayoutGroups::placeDrawer()
{
    if (findChild("groupsdrawer", true))
        return;
    Widget* game = findChild("game", true);
    Widget* drawer = (game ? game : this)->adopt(std::make_unique<GroupsDrawer>(*this));
    const Widget* field = findChild("field");
    if (!field || field->clipMode == NoClip)
        return;
    const ofRectangle visible = field->clipMode == ClipToRect ? field->clipRect : field->getBounds();
    drawer->clipMode = field->clipMode == ClipToBounds ? ClipToRect : field->clipMode;
    drawer->clipRect =
        drawer->getGlobalTransform().invert().transformRect(field->getGlobalTransform().transformRect(visible));
}

// What other screens have left for this one: where the groups start from, and an element to show.
void LayoutGroups::takeRequests()
{
    SimpleMessageQueue& messages = *Application::instance()->getMessageQueue();
    CSVParser lines;
    lines.parse(messages.getMessage("GROUPS_INITIAL"));
    startRects.clear();
    for (int row = 0; row < lines.getRowCount(); ++row)
    {
        const auto number = [&](int column) { return ofToFloat(lines.getField(column, row)); };
        startRects.try_emplace(lines.getField(0, row), ofRectangle{number(1), number(2), number(3), number(4)});
    }

    const std::string element = messages.getMessage("SELECT_ELEMENT");
    const Game* game = gameFlow()->getCurrentGame();
    const Game::ElementInfo* info = game && !element.empty() ? game->getElement(element) : nullptr;
    if (!info)
        return;
    if (game->isElementReady(element))
        requests.element = element;
    else
        ghostOffer.offer(element);

    const std::string& left = panels[LeftSide].getGroupName();
    const std::string& right = panels[RightSide].getGroupName();
    if (info->group == left || info->group == right)
        return;
    const bool replacesLeft = left.empty() || (!right.empty() && lastOpened != LeftSide);
    requests.groups[LeftSide] = replacesLeft ? info->group : left;
    requests.groups[RightSide] = replacesLeft ? right : info->group;
}

void LayoutGroups::didDisappear()
{
    hideHints();
    if (Widget* drawer = findChild("groupsdrawer", true))
        drawer->getParent()->removeChild(drawer);
    for (const auto& [group, image] : overview)
        image->didDisappear();
    for (GroupPanel& panel : panels)
        panel.disappear();
    Layout::didDisappear();
}

void LayoutGroups::updateButtons()
{
    setChildVisible("pause", state == Overview);
    setChildVisible("back", state != Overview);
}

// Frames

void LayoutGroups::update(double elapsedMs)
{
    const WidgetPointer<LayoutGroups> self(this);
    gameFlow()->update(elapsedMs);
    showLogBadge(*this);
    Layout::update(elapsedMs);
    if (!self)
        return;
    clock += elapsedMs;
    move(elapsedMs);
    shakeClock += elapsedMs;
}

// Requests

void LayoutGroups::serveRequests()
{
    openRequestedGroups();
    if (isMoving())
        return;
    if (!requests.pair.empty() && state == BothOpen)
        return reactRequestedPair();
    if (requests.element.empty())
        return;
    for (const Side side : {LeftSide, RightSide})
        if (panels[side].find(requests.element))
        {
            onElementClickPortrait({side, requests.element});
            requests.element.clear();
            return;
        }
}

// One movement on the way there.
void LayoutGroups::openRequestedGroups()
{
    const std::string a = requests.groups[LeftSide], b = requests.groups[RightSide];
    if ((a.empty() && b.empty()) || state == Nothing)
        return;
    if (state == Overview)
        return openGroup(LeftSide, a.empty() ? b : a);

    const auto isWanted = [&](Side side)
    { return panels[side].getGroupName() == a || panels[side].getGroupName() == b; };
    if (state == BothOpen)
    {
        const std::string& other = panels[LeftSide].getGroupName() == a ? b : a;
        if (!isWanted(LeftSide))
            closeOneOfTwo(LeftSide);
        else if (panels[RightSide].getGroupName() != other)    // one group may be open on both sides
            closeOneOfTwo(RightSide);
        else
            requests.groups[LeftSide] = requests.groups[RightSide] = "";
        return;
    }

    const Side open = state == LeftOpen ? LeftSide : RightSide;
    const std::string& other = panels[open].getGroupName() == a ? b : a;
    if (!isWanted(open))
        closeGroup(open);
    else if (other.empty())
        requests.groups[LeftSide] = requests.groups[RightSide] = "";
    else
        openSecondGroup(getOtherSide(open), other);
}

void LayoutGroups::reactRequestedPair()
{
    const std::vector<std::string> pair = std::exchange(requests.pair, {});
    const auto find = [&](const std::string& element, Side preferred) {
        return Tile{panels[preferred].find(element) ? preferred : getOtherSide(preferred), element};
    };
    tryReactionPortrait(find(pair[0], LeftSide), find(pair[1], RightSide));
}

// Hints

void LayoutGroups::showHints()
{
    if (!hintDialog)
    {
        hintDialog = std::make_unique<HintDialog>();
        hintDialog->delegate = this;
    }
    hintDialog->showAbove(findChild("hints", true), *this);
}

void LayoutGroups::hideHints()
{
    if (hintDialog)
        hintDialog->hide();
}

void LayoutGroups::onHintSelected(int kind)
{
    Game* game = gameFlow()->getCurrentGame();
    if (hintCommodityCount(kind) == 0)
        return openShopAt("hint" + std::to_string(kind));
    if (!game || !showHint(game->findHintReaction(), kind))
        return refuseHint(game);
    sendEvent("use_hint_" + std::to_string(kind), this);
    gameFlow()->useHint(kind);
}

// False when there is nothing to show.
bool LayoutGroups::showHint(const LogicReactionInfo& reaction, int kind)
{
    const Game& game = *gameFlow()->getCurrentGame();
    const auto pair = findHintedPair(game, reaction.source);
    if (pair.empty() || reaction.result.names.empty())
        return false;
    if (kind == 1)
    {
        Application::instance()->getMessageQueue()->addMessage("HINT_ELEMENT",
                                                               chooseHintedElement(game, reaction.result));
        Application::instance()->changeLayout("Hint1");
        return true;
    }

    requests = {.groups = {pair[0]->group, pair[1]->group}, .element = "", .pair = {}};
    if (kind == 3)
        requests.pair = {pair[0]->name, pair[1]->name};
    if (!isMoving())
        serveRequests();
    return true;
}

// Commands and events

void LayoutGroups::onBack()
{
    auto* pause = findChildOf<JButton>("pause");
    if (isMoving())
        return;
    hideHints();
    if (state == Overview && pause)
        pause->click();
    else
        Layout::onBack();
}

bool LayoutGroups::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name == "back")
        leaveOverview();
    if (name == "location")
        gameFlow()->showNextLocation();
    if (name == "show_hints")
        showsHints() ? hideHints() : showHints();
    if (name != "2groups")
        return name == "location" || name == "show_hints";

    if (state == BothOpen)
        closeBothGroups();
    else if (state == LeftOpen || state == RightOpen)
        closeGroup(state == LeftOpen ? LeftSide : RightSide);
    else
        return false;
    return true;
}

bool LayoutGroups::onEvent(const Event& event)
{
    if (event.name == "e_next_episode")
    {
        state = Nothing;
        transition.reset();
    }
    if (event.name == "event_kill_hint_dialog")
        hideHints();
    if (event.name != "e_open_group")
        return false;
    if (const auto* words = event.data.as<std::vector<std::string>>(); words && words->size() > 1)
        openGroup((*words)[1] == "left" ? LeftSide : RightSide, (*words)[0]);
    return true;
}
