/*
 * Picks the element for the next mission by measuring how many reactions the elements are away
 * from what the player has open. Those between minDepth and maxDepth that have a place on the
 * planet are candidates, and one is drawn at random. PlanetLogic must exist by then.
 */
#include "planet/model/PlanetTargetSearchEngine.h"

#include "core/Config.h"
#include "core/Random.h"
#include "game/state/GameFlow.h"
#include "planet/model/PlanetLogic.h"

#include <algorithm>

PlanetTargetSearchEngine::PlanetTargetSearchEngine()
    : minDepth(config().getInt("planet_min_depth")), maxDepth(config().getInt("planet_max_depth"))
{
}

namespace
{
// How many reactions each available element is away from what the player has; those that are farther are missing.
std::map<std::string, int> measureDepths(const Game& game, int maxDepth)
{
    std::map<std::string, int> depths;
    for (const auto& [name, element] : game.getOpenedElements())
        depths[name] = 0;

    const auto& available = game.getAvailableElements();
    bool isAnyReached = true;
    for (int depth = 1; depth <= maxDepth && isAnyReached; ++depth)
    {
        // Gathered apart from depths, so that a result can't serve as a source in the same pass.
        // With A and B open, A + B = C and A + C = D put C at 1 and D at 2, whatever the order of
        // the reactions.
        std::vector<std::string> reached;
        for (const LogicReactionInfo& reaction : *game.getEpisode()->reactions)
            if (std::ranges::all_of(reaction.source.names,
                                    [&](const std::string& name) { return depths.contains(name); }))
                for (const std::string& result : reaction.result.names)
                    if (available.contains(result) && !depths.contains(result))
                        reached.push_back(result);
        for (const std::string& name : reached)
            depths.try_emplace(name, depth);
        isAnyReached = !reached.empty();
    }
    return depths;
}
}

std::string PlanetTargetSearchEngine::pickTarget(const std::vector<std::string>& excluded) const
{
    GameFlow& flow = *gameFlow();
    // Without a current game the main one is made current, and it stays so after the call.
    if (!flow.getCurrentGame())
        flow.setCurrentGame(flow.packageList.mainPackage);
    const Game* const game = flow.getCurrentGame();
    if (!game)
        return "";

    std::vector<std::string> candidates;
    // Open elements have depth 0, so a minDepth of 1 or more keeps them out.
    for (const auto& [name, depth] : measureDepths(*game, maxDepth))
        if (depth >= minDepth && getPlanet()->findElement(name) && std::ranges::find(excluded, name) == excluded.end())
            candidates.push_back(name);
    return candidates.empty() ? "" : pickRandom(candidates);
}
