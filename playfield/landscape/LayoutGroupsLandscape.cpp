/*
 * Runs the screen around the table: it sets the toolbar, passes commands and the back key on to
 * the table, and spends hints. willAppear() finds the table, and later calls check for it because
 * the layout may have none. A hint goes from onEvent() through useHint() to showHint(), which
 * picks the way of showing by its kind. showUnpaidHint() enters at showHint() and so leaves the
 * goods alone.
 */
#include "playfield/landscape/LayoutGroupsLandscape.h"

#include "core/Application.h"
#include "game/ElementImagesManager2.h"
#include "game/state/Announcements.h"
#include "game/state/GameFlow.h"
#include "game/widgets/GroupImagesManager.h"
#include "media/sound/SoundManager.h"
#include "playfield/Hints.h"
#include "playfield/Playfield.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"
#include "playfield/statusbar/StatusBar.h"
#include "progression/hints/ArtHintItem.h"
#include "progression/hints/HintDialog.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

#include <map>
#include <utility>

using Parameters = std::vector<std::string>;

// Appearing

void LayoutGroupsLandscape::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Layout::loadFromXml(basePath, element);
    attachCompanions(*this);
}

// The groups and elements of the game that will be played, before the player gets to see them.
void LayoutGroupsLandscape::loadResources(bool asynchronous)
{
    Layout::loadResources(asynchronous);
    const Game* const next = gameFlow()->getGameOnTable();
    const GroupImagesManager* groups = getGroupImages();
    const ElementImagesManager2* elements = getElementImages();
    if (!next || !groups || !elements)
        return;
    groups->preload(next->getOpenedGroups());
    for (const auto& [name, element] : next->getOpenedElements())
        elements->preload(name);
}

void LayoutGroupsLandscape::willAppear()
{
    Layout::willAppear();
    // Looked up before the toolbar is set, since updateToolbar() does nothing without a table.
    table = findChildOf<BaseGroupLandscapeGameWidget>("game");
    // exchange() stores the new name and returns the old one, so the groups are shown at once only
    // when the game has changed since the last appearance.
    if (table && std::exchange(shownPackage, gameFlow()->getCurrentGameName()) != gameFlow()->getCurrentGameName())
        table->showGroupsAtOnce();
    answerWhileShown("layout_groups");
    switchStatusBar(*this, gameFlow()->getCurrentGame());
    updateToolbar();
    hearWhileShown({"event_artifact_use_hint", "event_artifact_need_buy_hint", "event_update_buttons"});

    if (Game* current = gameFlow()->getCurrentGame(); current && !current->canMakeReaction())
        Application::instance()->handleCommand("msg_box", {"no_enough_light"});
    processShowLocation();
    announcePlayfield(*this);
    sendEvent("e_layout_groups_will_appear", this);
}

// The toolbar

void LayoutGroupsLandscape::updateToolbar()
{
    Widget* toolbar = findChild("toolbar", true);
    const Game* current = gameFlow()->getCurrentGame();
    if (!toolbar || !table || !current)
        return;
    const bool isHome = table->isHomeView();
    // The buttons come in pairs that exclude each other: pause or back by the view, next_episode
    // or hint by whether the game is completed.
    const std::map<std::string, bool> visible = {
        {"pause", isHome},
        {"back", !isHome},
        {"next_episode", current->completed},
        {"hint", !current->completed},
    };
    // Buttons that the toolbar lacks are passed over.
    for (const auto& [name, shows] : visible)
        if (Widget* button = toolbar->findChild(name, true))
            button->setVisible(shows);
}

void LayoutGroupsLandscape::update(double elapsedMs)
{
    showLogBadge(*this);
    Layout::update(elapsedMs);
}

void LayoutGroupsLandscape::onBack()
{
    // Without a table, or on its home view, back counts as a click on pause.
    if (!table || table->isHomeView())
        if (auto* pause = findChildOf<JButton>("pause"))
            pause->click();
    if (table)
        table->closeAllGroups();
}

// Commands and events

bool LayoutGroupsLandscape::handleCommand(const std::string& name, const Parameters& parameters)
{
    // Only the first matching branch acts. goToNextEpisode() is called inside its condition: when
    // it succeeds nothing more happens here, and when it fails the layout goes back.
    if (name == "grp_layout_changed")
        updateToolbar();
    else if (name == "close_groups" && table)
        table->closeAllGroups();
    else if (name == "left_pane")
        showPane(0, parameters);
    else if (name == "right_pane")
        showPane(1, parameters);
    else if (name == "initialize")
        showUnpaidHint();
    else if (name == "next_episode" && !goToNextEpisode())
        Application::instance()->handleCommand("layout", {"back", "crossfade"});
    else if (name == "layout")
        Application::instance()->handleCommand("layout", parameters);
    else if (name == "location")
        showNextLocation();
    return false;
}

void LayoutGroupsLandscape::showPane(int side, const Parameters& parameters)
{
    // The effect's name is the optional second parameter; without it an empty one is passed.
    if (table && !parameters.empty())
        table->showPane(side, parameters[0], parameters.size() > 1 ? parameters[1] : "");
}

bool LayoutGroupsLandscape::onEvent(const Event& event)
{
    if (event.name == "event_update_buttons")
        updateToolbar();
    else if (auto* row = event.data.as<ArtHintItem>(); row && event.name == "event_artifact_need_buy_hint")
        row->buyMore();
    else if (const int kind = getHintKind(event))
        useHint(kind);
    return true;
}

// Hints

LogicReactionInfo LayoutGroupsLandscape::findHintReaction(int)
{
    // The kind plays no part here: each kind gets the same search.
    return gameFlow()->findHintReaction();
}

void LayoutGroupsLandscape::postHintElement(const std::string& element)
{
    getMessageQueue()->addMessage("HINT_ELEMENT", element);
}

void LayoutGroupsLandscape::useHint(int kind)
{
    const Game* current = gameFlow()->getCurrentGame();
    const LogicReactionInfo reaction = findHintReaction(kind);
    // showHint() stands last because it already changes the panes; goods.useHint() below is
    // reached only when it has shown something.
    if (!table || !current || !showHint(reaction, kind))
        return refuseHint(current);
    sendEvent("use_hint_" + std::to_string(kind), this);
    gameFlow()->goods.useHint(kind);
}

// False when there is nothing to show.
bool LayoutGroupsLandscape::showHint(const LogicReactionInfo& reaction, int kind)
{
    if (reaction.source.names.empty() || reaction.result.names.empty())
        return false;
    // Kind 3 combines the two elements, while other kinds but 1 just open their groups.
    if (kind != 1)
        return showSources(reaction, kind == 3);
    // Posted before the pane "hint1" is asked for, so that the message is already there when the
    // pane comes up.
    postHintElement(chooseHintedElement(*gameFlow()->getCurrentGame(), reaction.result));
    table->showPane(1, "hint1", "crossfade2");
    table->showPane(0, "game", "crossfade2");
    return true;
}

void LayoutGroupsLandscape::showUnpaidHint()
{
    // Shown as kind 3, so the pair is combined; neither the event of useHint() nor its use of
    // goods follows.
    if (!showHint(gameFlow()->findHintReaction(), 3))
        showMessageBox(nullptr, 0, "HINT_NO_ELEMENTS_CANT_DO", "DISMISS");
}

// Opens the groups of the two elements, or combines them before the player's eyes.
bool LayoutGroupsLandscape::showSources(const LogicReactionInfo& reaction, bool combine)
{
    const auto sources = findHintedPair(*gameFlow()->getCurrentGame(), reaction.source);
    // An empty list means that there is no pair to show, and the caller then refuses the hint or
    // says so.
    if (!table || sources.empty())
        return false;

    if (combine)
        table->showHintPair(*sources[0], *sources[1]);
    else
        table->showGroupsInPanes(sources[0]->group, sources[1]->group, false);
    return true;
}
