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
const std::map<std::string, std::string> finishedGames = {
    {"quest_1", "740512"},    {"quest_2", "605862"}, {"quest_3", "844452"}, {"quest_4", "610000"},
    {"quest_20th", "610000"}, {"quest_5", "610002"}, {"quest_6", "610001"}, {"quest_lost", "610001"},
};

const std::map<std::string, std::string> mainGameElements = {
    {"Life", "605752"}, {"Human", "605762"}, {"Games", "605812"}};

const std::vector<std::string> bar = {"White russian", "Tequila", "Rum", "Absinthe", "B52", "Beer", "Vodka"};
const std::vector<std::string> underworld = {"Chaos", "Death", "Darkness"};
const std::string stone = "Philosophers stone";

struct MainGame
{
    std::string package;
    std::string finished;
    std::string withFewHints;
    int hints;    // in it and those before: fewer than that are few
};
const MainGame mainGames[] = {
    {"main_game_1", "605772", "605822", 2},
    {"main_game_2", "605782", "", 0},
    {"main_game_3", "605792", "", 0},
    {"main_game_4", "605802", "605942", 3},
};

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

    if (const auto finished = finishedGames.find(gameName); finished != finishedGames.end())
        completeIf(game && isFinished(*game), finished->second);

    CSVParser row;
    row.parse(line);
    const std::string first = row.getField(0, 0);
    if (first == "Reviewer")
        achievements.completeAchievement(60, "605992");    // time to write the review
    completeIf(first == "Fan Club Member", "605962");
    completeIf(!first.empty() && first == row.getField(1, 0), "605892");
    completeIf(first == "Follower", "605982");
    const auto result = elements.find(row.getField(2, 0));
    completeIf(result != elements.end() && result->second->count == 3, "605872");

    completeIf(elements.size() >= 6, "605732");
    completeIf(groups.size() >= 10, "605742");
    for (const auto& [element, id] : mainGameElements)
        completeIf(game && game->isMainEpisode() && elements.contains(element), id);

    int hints = 0;
    bool allFinished = true;
    for (const MainGame& main : mainGames)
    {
        const Game* played = flow.getGame(main.package);
        const bool finished = played && played->completed;
        allFinished = allFinished && finished;
        hints += ofToInt(getPropertyOr(played, "HINT_USED", "0"));
        completeIf(finished, main.finished);
        completeIf(finished && hints < main.hints, main.withFewHints);
    }

    completeIf(hasAll(bar), "605852");
    completeIf(gameName == "main_game_4" && hasAll(underworld), "605832");
    if (elements.contains(stone) && !achievements.isAchievementDone("605912"))
        completeIf(flow.areAllReactionsMade(stone), "605912");
    if (allFinished && !achievements.isAchievementDone("605842"))
        completeIf(flow.areAllReactionsMade(), "605842");
}
