/*
 * Decides which medals are due from a text line, the opened elements and groups, and the state of
 * the games. check() keeps nothing between calls: it looks at everything anew and hands what is
 * fulfilled to the AchievementsMng. The tables at the top say which game or element earns what.
 * The main games are gone through in order, because completion and hints add up along them.
 */
#include "product/AchievementsCheckerQuorvane.h"

#include "core/CSVParser.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "progression/achievements/AchievementsMng.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

namespace
{
// The numbers of the medals in achievements.xml, by the names of their texts
namespace Medal
{
// These stand before the tables that copy them: globals of one file are built from top to bottom,
// so a table placed higher would copy strings that are not built yet.
const std::string firstBreeze = "605732";
const std::string itself = "605892";
const std::string threeTimes = "605872";
const std::string life = "605752";
const std::string human = "605762";
const std::string tenGroups = "605742";
const std::string dragon = "740512";
const std::string hill = "605772";
const std::string village = "605782";
const std::string town = "605792";
const std::string clouds = "605802";
const std::string castaway = "605862";
const std::string hillFewHints = "605822";
const std::string journeyFewHints = "605942";
const std::string everyReaction = "605842";
const std::string games = "605812";
const std::string bar = "605852";
const std::string underworld = "605832";
const std::string stone = "605912";
const std::string princess = "844452";
const std::string century = "610000";
const std::string letters = "610002";
const std::string laughter = "610001";
const std::string fan = "605962";
const std::string follower = "605982";
const std::string reviewer = "605992";
}

const std::map<std::string, std::string> finishedGames = {
    {"quest_1", Medal::dragon},   {"quest_2", Medal::castaway},    {"quest_3", Medal::princess},
    {"quest_4", Medal::century},  {"quest_20th", Medal::century},  {"quest_5", Medal::letters},
    {"quest_6", Medal::laughter}, {"quest_lost", Medal::laughter},
};

const std::map<std::string, std::string> mainGameElements = {
    {"Life", Medal::life}, {"Human", Medal::human}, {"Games", Medal::games}};

const std::vector<std::string> drinks = {"White russian", "Tequila", "Rum", "Absinthe", "B52", "Beer", "Vodka"};
const std::vector<std::string> shadows = {"Chaos", "Death", "Darkness"};
const std::string philosophersStone = "Philosophers stone";

struct MainGame
{
    std::string package;
    std::string finished;
    std::string withFewHints;
    int hints;    // in it and those before: fewer than that are few
};
// The order counts, as check() sums the hints from the first row down. A limit of 0 cannot be
// undercut by a count of hints, so the rows with an empty id never hand it on.
const MainGame mainGames[] = {
    {"main_game_1", Medal::hill, Medal::hillFewHints, 2},
    {"main_game_2", Medal::village, "", 0},
    {"main_game_3", Medal::town, "", 0},
    {"main_game_4", Medal::clouds, Medal::journeyFewHints, 3},
};

// Goes by the counts of progress, while the main games are judged in check() by their completed
// flag.
bool isFinished(Game& game)
{
    const Game::Progress progress = game.getProgressCounts();
    return progress.done == progress.total;
}
}

void AchievementsCheckerQuorvane::check(AchievementsMng& achievements, const std::string& line,
                                        const Game::ElementMap& elements, const Game::GroupMap& groups)
{
    const GameFlow& flow = *gameFlow();
    Game* const game = flow.getCurrentGame();
    const std::string& gameName = flow.getCurrentGameName();
    const auto completeIf = [&](bool condition, const std::string& id)
    {
        if (condition)
            achievements.completeAchievement(0, id);
    };
    const auto hasAll = [&](const std::vector<std::string>& names)
    { return std::ranges::all_of(names, [&](const std::string& name) { return elements.contains(name); }); };

    // contains() has to come first, because at() throws for a name that is not in the map.
    const auto isFound = [&](const std::string& name)    // and not given at the start of a later part
    { return elements.contains(name) && !elements.at(name)->initial; };

    if (const auto finished = finishedGames.find(gameName); finished != finishedGames.end())
        completeIf(game && isFinished(*game), finished->second);

    CSVParser row;
    row.parse(line);
    const std::string first = row.getField(0, 0);
    if (first == "Reviewer")
        achievements.completeAchievement(60, Medal::reviewer);    // time to write the review
    completeIf(first == "Fan Club Member", Medal::fan);
    // "Fire,Fire,Life" has two equal fields and earns this. Without the test for emptiness a blank
    // line could earn it too, with two empty fields.
    completeIf(!first.empty() && first == row.getField(1, 0), Medal::itself);
    completeIf(first == "Follower", Medal::follower);
    const auto result = elements.find(row.getField(2, 0));
    // The third field names the result. Exactly 3 is asked for, so a check that finds a count of 4
    // gives nothing.
    completeIf(result != elements.end() && result->second->count == 3, Medal::threeTimes);

    completeIf(elements.size() >= 6, Medal::firstBreeze);
    completeIf(groups.size() >= 10, Medal::tenGroups);
    for (const auto& [element, id] : mainGameElements)
        completeIf(game && game->isMainEpisode() && isFound(element), id);

    int hints = 0;
    bool allFinished = true;
    for (const MainGame& main : mainGames)
    {
        const Game* played = flow.getGame(main.package);
        const bool finished = played && played->completed;
        allFinished = allFinished && finished;
        hints += ofToInt(getPropertyOr(played, "HINT_USED", "0"));
        completeIf(finished, main.finished);
        // One hint in the first game is few, two are not. For the last row all four must be
        // finished with at most 2 hints together; one unfinished game blocks this medal for the
        // rows after it as well.
        completeIf(allFinished && hints < main.hints, main.withFewHints);    // a new start forgets its hints
    }

    completeIf(hasAll(drinks), Medal::bar);
    completeIf(gameName == "main_game_4" && hasAll(shadows), Medal::underworld);
    // Asking for the medal first spares the look through the reactions once it is done.
    if (elements.contains(philosophersStone) && !achievements.isAchievementDone(Medal::stone))
        completeIf(flow.areAllReactionsMade(philosophersStone), Medal::stone);
    if (allFinished && !achievements.isAchievementDone(Medal::everyReaction))
        completeIf(flow.areAllReactionsMade(), Medal::everyReaction);
}
