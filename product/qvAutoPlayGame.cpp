/*
 * Plays by itself as a state machine driven by layout changes and a timer. begin() opens a
 * package, and the first arrival on the playfield switches to Playing and makes a reaction. After
 * that a result layout is sent back, the return to the playfield plans a pause, and the timer
 * makes the next reaction. finish() ends this from any state and goes to the main menu.
 */
#include "product/qvAutoPlayGame.h"

#include "core/Application.h"
#include "core/Random.h"
#include "core/SchedulerTime.h"
#include "game/state/GameFlow.h"
#include "ui/DialogManager.h"
#include "ui/Layout.h"
#include "ui/Screens.h"

#include <algorithm>

static const char* const playfield = "Groups";

static void goToLayout(const std::string& layout)
{
    Application::instance()->handleCommand("layout", {layout});
}

void qvAutoPlayGame::begin()
{
    if (state == Idle)
        openPackage();
}

void qvAutoPlayGame::openPackage()
{
    state = OpeningPackage;
    const std::string package = findPlayablePackage();
    if (package.empty())
        return finish();
    // Subscribed before the command, so that a layout change it causes at once is not missed.
    EventDispatcher::instance().subscribe("event_layout_did_change", this);
    EventDispatcher::instance().subscribe("e_user_interaction", this);
    Application::instance()->handleCommand("play_episode", {package, "", "1"});
}

std::string qvAutoPlayGame::findPlayablePackage()
{
    const GameFlow& flow = *gameFlow();
    std::string package = flow.packageList.mainPackage;
    // Holds package by reference, so each step of the loop below tests the new name. Packages
    // without a game are skipped like completed ones.
    const auto isPlayable = [&]
    {
        const Game* game = flow.getGame(package);
        return game && !game->completed && game->isPlayable();
    };
    while (!package.empty() && !isPlayable())
        package = flow.packageList.getNext(package);
    return package;
}

bool qvAutoPlayGame::isChainCompleted()
{
    const GameFlow& flow = *gameFlow();
    // A package without a game counts as completed, and so does an empty chain; otherwise the play
    // could not end.
    return std::ranges::all_of(flow.packageList.getChain(flow.getPlayEpisodeName(), true),
                               [&](const std::string& package)
                               {
                                   const Game* game = flow.getGame(package);
                                   return !game || game->completed;
                               });
}

void qvAutoPlayGame::playNextReaction()
{
    if (isChainCompleted())
        finish();
    else
        dispatchCommand(Command("initialize", {}, "cur_layout"));
}

// Mostly half a minute, as if somebody were thinking.
void qvAutoPlayGame::scheduleNextReaction()
{
    // With an even spread, 0.15 of a range of 2 is quick, which is about one pause in thirteen.
    const bool isQuick = randomFloat(-1, 1) >= 0.85f;
    const float seconds = isQuick ? randomFloat(2, 10) : randomFloat(22, 37);
    getScheduler()->schedule(this, seconds, 1);
}

void qvAutoPlayGame::finish()
{
    state = Idle;
    EventDispatcher::instance().unsubscribeAll(this);
    getScheduler()->cancel(this);
    goToLayout("MainMenu");
}

bool qvAutoPlayGame::onEvent(const Event& event)
{
    const bool isOnPlayfield = getCurrentLayoutName() == playfield;
    if (event.name == "e_user_interaction")
    {
        // A touch on another layout, such as a result, does not end the play.
        if (state == Playing && isOnPlayfield)
            finish();
        return false;
    }

    const auto* layout = event.data.as<Layout>();
    if (!layout || state == Idle)
        return false;
    // Going back brings up the playfield again, and that event plans the next reaction.
    if (state == Playing && layout->layoutId == "ReactionResult")
        goToLayout("back");
    else if (layout->layoutId != playfield)
        return false;
    else if (state == Playing)
        scheduleNextReaction();
    else
    {
        state = Playing;
        playNextReaction();
    }
    return false;
}

void qvAutoPlayGame::onTimer(double)
{
    // If the playfield was left during the pause, this turn is dropped; the next arrival there
    // plans a new one.
    if (state != Playing || getCurrentLayoutName() != playfield)
        return;
    if (DialogManager* dialogs = getDialogManager())
        dialogs->closeAll();
    playNextReaction();
}
