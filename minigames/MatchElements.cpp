#include "minigames/MatchElements.h"

#include "core/Config.h"
#include "game/state/Game.h"

#include <algorithm>
#include <tuple>

namespace
{

constexpr const char* kidsSafe = "options_kids_safe";

bool isForChildren(const MatchElements& elements, const std::string& name)
{
    const auto element = elements.find(name);
    return element != elements.end() && !element->second.definition.adult;
}

}

MatchElements getMatchElements(const Game& game)
{
    MatchElements elements;
    for (const auto& [name, element] : game.getAvailableElements())
        elements[name].definition = *element;
    return elements;
}

std::vector<RozevOrezReaction> getMatchReactions(const Game& game)
{
    std::vector<RozevOrezReaction> reactions;
    for (const LogicReactionInfo& reaction : *game.getEpisode()->reactions)
    {
        const auto& sources = reaction.source.names;
        const auto& results = reaction.result.names;
        if (sources.size() != 2 || *sources.begin() == *sources.rbegin() || results.empty())
            continue;

        RozevOrezReaction& added = reactions.emplace_back();
        added.source1 = *sources.begin();
        added.source2 = *sources.rbegin();
        std::string* const places[] = {&added.result1, &added.result2, &added.result3};
        std::size_t count = 0;
        for (auto result = results.begin(); result != results.end() && count < std::size(places); ++result)
            *places[count++] = *result;
    }
    return reactions;
}

const RozevOrezReaction* findMatchReaction(const std::vector<RozevOrezReaction>& reactions, const std::string& a,
                                           const std::string& b)
{
    const auto sources = std::minmax(a, b);
    const auto sourcesOf = [](const RozevOrezReaction& reaction)
    { return std::tie(reaction.source1, reaction.source2); };
    const auto found = std::ranges::lower_bound(reactions, std::tie(sources.first, sources.second), {}, sourcesOf);
    const bool isFound = found != reactions.end() && sourcesOf(*found) == std::tie(sources.first, sources.second);
    return isFound ? &*found : nullptr;
}

bool isAllowed(const MatchElements& elements, const std::string& name)
{
    return !config().getBool(kidsSafe) || isForChildren(elements, name);
}

bool areResultsAllowed(const MatchElements& elements, const RozevOrezReaction& reaction)
{
    return !config().getBool(kidsSafe) ||
           std::ranges::all_of(reaction.getResults(), [&](const std::string* name)
                               { return name->empty() || isForChildren(elements, *name); });
}

void applyReactionToMainGame(Game& game, const RozevOrezReaction& reaction)
{
    game.makeReaction({reaction.source1, reaction.source2});
}
