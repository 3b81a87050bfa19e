/*
 * Rebuilds in the present games what the settings and element lists of an older version tell.
 * openMainGames() comes first: it unlocks the main games and returns the package to which
 * importFoundElements() then adds the elements of the old list. skipIntroduction() and
 * completeGame() mark script actions as done so that they do not run again, and leave saving to
 * their caller.
 */
#include "game/conversion/OldProgress.h"

#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "game/conversion/SaveConverter.h"
#include "game/data/Conditions.h"
#include "game/state/GameFlow.h"

namespace
{
bool readOldFile(const std::string& file, std::string& text)
{
    return SaveQueue::instance().read(getSavePath(file), text);
}
}

// Numbers count from 1 and only over games of type "main", so a quest in the chain takes none.
// With highest 3 and current 2 the first game is completed, the second returned, the third merely
// opened and the fourth left alone. A current above highest completes all up to highest and
// returns "".
std::string openMainGames(unsigned highest, unsigned current)
{
    std::string currentPackage;
    unsigned number = 0;
    for (const std::string& package : gameFlow()->packageList.getChain(gameFlow()->packageList.mainPackage, true))
    {
        if (gameFlow()->packageList.getEpisode(package)->gameType != "main")
            continue;
        if (++number > highest)
            break;

        Game& game = *gameFlow()->unlockGame(package);
        if (number == current)
            currentPackage = package;
        else if (number < current)
            completeGame(game);

        skipIntroduction(game);
        // Goes over every condition, not just the initial ones, so that no old layout is shown and
        // no jump to the next episode is made on entering the game.
        for (const auto& [id, condition] : game.getEpisode()->conditions)
        {
            for (Command& action : condition->actions)
                action.done = action.done || action.name == "show_layout" || action.name == "next_episode";
        }
        game.save();
    }
    return currentPackage;
}

void skipIntroduction(Game& game)
{
    for (const auto& [id, condition] : game.getEpisode()->conditions)
    {
        condition->skip();
        if (!dynamic_cast<Conditions::Initial*>(condition.get()))
            continue;

        // The element has to be opened before its action is marked as done, since a done action is
        // passed over and the element would be missing from the game.
        for (Command& action : condition->actions)
        {
            if (action.name == "open_element" && !action.done && !action.params.empty())
                game.openElement(action.params[0]);
            action.done = action.done || action.name == "open_element" || action.name == "show_teaser";
        }
    }
}

bool completeGame(Game& game)
{
    if (game.completed)
        return false;

    game.setCompleted(true);
    for (const auto& [name, element] : game.getEpisode()->elementTable.elements)
        game.openElement(name);

    // The unlocking that the finish would have brought is done here directly. Other actions of
    // that condition keep their state.
    const ConditionSet& conditions = game.getEpisode()->conditions;
    if (const auto finish = conditions.find("check_finish"); finish != conditions.end())
    {
        for (Command& action : finish->second->actions)
        {
            if (action.name != "unlock")
                continue;
            action.done = true;
            if (!action.params.empty())
                gameFlow()->unlockGame(action.params[0]);
        }
    }
    return true;
}

bool importFoundElements(const std::string& file, const std::string& package)
{
    Game* game = gameFlow()->getGame(package);
    std::string text;
    if (!game || !readOldFile(file, text))
        return false;

    const std::vector<std::string> names = splitString(text, "\r\n", true);
    if (names.empty())
        return false;
    for (const std::string& name : names)
        game->openElement(name);
    // A list that fills the game also completes it: with the four elements of a quest all opened,
    // done equals total.
    if (const Game::Progress progress = game->getProgressCounts(); progress.done == progress.total)
        completeGame(*game);
    game->save();
    return true;
}

bool importMiniGameSave(const std::string& file, const SaveConverter& converter, const std::string& package)
{
    Game* game = gameFlow()->getGame(package);
    std::string text;
    // The "converter" property set below marks a game whose save was taken over, so a second call
    // returns false and does not overwrite newer progress. This needs a version text that is not
    // empty.
    if (!game || !getPropertyOr(game, "converter", "").empty() || !readOldFile(file, text))
        return false;

    // Joins the lines: "curLevel = 4;", a line break and "scores = 70;" become "curLevel =
    // 4;scores = 70;".
    for (std::size_t end; (end = text.find("\r\n")) != std::string::npos;)
        text.erase(end, 2);
    gameFlow()->unlockGame(package);
    game->set("userData", text);
    game->set("converter", converter.getVersion());
    game->save();
    return true;
}
