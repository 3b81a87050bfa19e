/*
 * Works off the actions of the current episode's due conditions, one after the other. An action
 * found in the effects table is marked done and runs at once; one that needs a screen sets the
 * layout and stays pending until completePendingCommand() is called. Until then a further run()
 * asks for the same screen again if the action is still due. As an action can make another game
 * current, run() goes on with that game's script.
 */
#include "game/state/EpisodeScript.h"

#include "core/CSVParser.h"
#include "core/Config.h"
#include "game/ReactionMessage.h"
#include "game/state/GameFlow.h"
#include "media/ImageLoaderThread.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace
{
void queueResultMessage(const std::string& game, const std::string& element)
{
    SimpleMessageQueue* messages = getMessageQueue();
    if (!messages || messages->hasMessage("REACTION_RESULT"))
        return;    // the script asks again in each frame until the screen changes

    ReactionMessage message;
    message.game = game;
    message.results = {{element, true}};
    messages->addMessage("REACTION_RESULT", message.toText());
}

void goToEpisode(GameFlow& flow, Game& game, const std::string& package)
{
    game.save();    // that it has led on: the next one may be itself
    Game* next = flow.getGame(package);
    if (!next || !next->isPlayable())
        return;
    // A completed episode starts over, another is read again from its save. If it is the episode
    // just played, that is the save written above.
    next->reset(next->completed ? Game::StartOver : Game::Reload);
    next->save();
    flow.setCurrentGame(package);
}

void inheritProgress(const GameFlow& flow, const std::string& packages)
{
    // The parameter holds both packages: the source first, then the target.
    CSVParser names;
    names.parse(packages);
    Game* from = flow.getGame(names.getField(0, 0));
    Game* to = flow.getGame(names.getField(1, 0));
    if (from && to)
        copyOpenedElements(*from, *to);
}

void setReactionBackground(Game& game, const std::string& image)
{
    if (ImageLoaderThread* loader = getImageLoader())
        loader->queueImage(image);
    game.set("REACTION_BACKGROUND_FILENAME", image);
}

void completeGame(GameFlow& flow, Game& game)
{
    flow.goods.rewardEpisode();
    game.setCompleted(true);
}

void setStatus(GameFlow& flow, Game& game, const std::string& status)
{
    game.set("game_status", status);
    sendEvent("game_status_change", &flow, &game);
}

struct Effect
{
    // If true, an empty parameter leaves the action undone, and the script stops at it.
    bool needsParameter;
    std::function<void(GameFlow& flow, Game& game, const std::string& parameter)> run;
};

// What the actions of an episode do at once. The others lead to another screen and are done when it is there.
const std::map<std::string, Effect> effects = {
    {"teaser_shown", {false, [](auto&, auto&, auto&) { sendEvent("event_teaser_shown"); }}},
    {"show_blitz", {false, [](auto&, auto&, auto&) {}}},
    {"next_episode", {true, [](auto& flow, auto& game, auto& package) { goToEpisode(flow, game, package); }}},
    {"unlock", {true, [](auto& flow, auto&, auto& package) { flow.unlockGame(package); }}},
    {"inherit_progress", {true, [](auto& flow, auto&, auto& packages) { inheritProgress(flow, packages); }}},
    {"set_reaction_background", {true, [](auto&, auto& game, auto& image) { setReactionBackground(game, image); }}},
    {"complete", {false, [](auto& flow, auto& game, auto&) { completeGame(flow, game); }}},
    {"enable_daily_bonus", {false, [](auto&, auto&, auto&) { config().setBool("social_net_db_enabled", true); }}},
    {"set_status", {false, [](auto& flow, auto& game, auto& status) { setStatus(flow, game, status); }}},
    {"promo_dialog", {true, [](auto& flow, auto&, auto& game) { sendTextEvent("promote_game", &flow, game); }}},
    {"add_element_to_open_list",
     {false,
      [](auto& flow, auto& game, auto& element) { flow.openedElements.addOpened(&game, game.getElement(element)); }}},
};
}

// Ends when the current game was run before in this call. If A leads to B and B back to A, both
// run once and A goes on in the next call; a game that leads nowhere ends it at once.
void EpisodeScript::run()
{
    if (std::exchange(isRunning, true))
        return;                      // it leads to another episode, whose own script is next
    std::set<const Game*> passed;    // each once: they may lead in a circle
    for (Game* game = flow.getCurrentGame(); game && passed.insert(game).second; game = flow.getCurrentGame())
        runScriptOf(*game);
    isRunning = false;
}

void EpisodeScript::runScriptOf(Game& game)
{
    const std::string& usual = game.getEpisode()->layout;
    layout = usual.empty() ? "Groups" : usual;
    layoutParam.clear();
    pendingAction = nullptr;

    bool hasRun = false;
    while (LogicCondition* condition = findPendingCondition(game.getEpisode()->conditions))
    {
        // The first action not done yet, so a later one waits for those before it.
        const auto action = std::ranges::find(condition->actions, false, &Command::done);
        if (action == condition->actions.end())
            break;
        executeCommand(game, *action);
        // Still undone: it waits for a screen, lacks its parameter or has an unknown name.
        if (!action->done)
            break;
        hasRun = true;
        if (flow.getCurrentGame() != &game)
            break;    // the next episode has taken over
    }
    // A script that just waits runs again and again, so the game is saved only after an action was
    // done.
    if (hasRun)
        game.save();
}

void EpisodeScript::executeCommand(Game& game, Command& action)
{
    const std::string parameter = action.params.empty() ? "" : action.params[0];
    const auto effect = effects.find(action.name);
    if (effect != effects.end())
    {
        // Marked before it runs: next_episode saves the game and may load the same one again, and
        // a later mark would be missing in that save.
        action.done = !parameter.empty() || !effect->second.needsParameter;
        if (action.done)
            effect->second.run(flow, game, parameter);
    }
    else if (action.name == "finish")
        requestLayout("MainMenu", "", action);
    else if (action.name == "show_teaser" && !parameter.empty())
        requestLayout("Teaser", parameter, action);
    else if (action.name == "show_layout" && !parameter.empty())
        requestLayout(parameter, "", action);
    else if (action.name == "open_element" && !parameter.empty())
    {
        queueResultMessage(game.getPackageName(), parameter);
        // Before openElement(), since markNew() passes over elements that are open already.
        game.markNew(parameter);
        game.openElement(parameter);
        requestLayout("ReactionResult", "", action);
    }
}

void EpisodeScript::requestLayout(const std::string& name, const std::string& parameter, Command& action)
{
    // The action is kept by address, so the episode's conditions must stay in place until it is
    // let go.
    layout = name;
    layoutParam = parameter;
    pendingAction = &action;
}

void EpisodeScript::clear()
{
    // The action itself stays undone, so the next run() can ask for its screen again.
    layout.clear();
    layoutParam.clear();
    pendingAction = nullptr;
}

bool EpisodeScript::isTeaserRequested() const
{
    return pendingAction && pendingAction->name == "show_teaser";
}

void EpisodeScript::completePendingCommand()
{
    if (!pendingAction)
        return;
    // Marked now and not at the request: if the program ends before the screen is there, the save
    // still has the action to do.
    pendingAction->done = true;
    pendingAction = nullptr;
    if (Game* game = flow.getCurrentGame())
        game->save();
}
