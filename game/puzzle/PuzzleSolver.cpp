#include "game/puzzle/PuzzleSolver.h"

#include <algorithm>
#include <unordered_set>
#include <utility>

namespace
{
constexpr std::size_t mostStates = 2999;    // that are looked at
constexpr char mostTimes = 3;
constexpr int plenty = 1'000'000;    // of an element, so that counting on overflows nothing
}

PuzzleSolver::PuzzleSolver(ReactionTable table, const std::string& goal) : reactions(std::move(table)), goal(goal)
{
    for (const LogicReactionInfo& reaction : reactions)
        givesGoal.push_back(!goal.empty() && reaction.result.names.contains(goal));
}

std::optional<PuzzleSolver::Solution> PuzzleSolver::solve(const Stock& stock,
                                                          const std::vector<ReactionSource>& made) const
{
    if (const auto held = stock.find(goal); held != stock.end() && held->second > 0)
        return Solution();

    struct State
    {
        Counts made;
        std::size_t firstReaction;
        int steps;
    };
    const std::vector<int> start = numberStock(stock);
    std::vector<State> states = {{count(made), 0, 0}};
    std::unordered_set<Counts> known = {states[0].made};
    for (std::size_t next = 0; next < states.size(); ++next)
    {
        State state = states[next];
        const std::vector<int> left = findLeft(start, states[0].made, state.made);
        ++state.steps;
        for (std::size_t reaction = 0; reaction < reactions.size(); ++reaction)
        {
            if (state.made[reaction] >= mostTimes || !canBeMade(reaction, left))
                continue;
            if (next == 0)
                state.firstReaction = reaction;
            if (givesGoal[reaction])
                return Solution{state.steps, reactions[state.firstReaction]};
            if (states.size() >= mostStates)
                continue;

            ++state.made[reaction];
            if (known.insert(state.made).second)    // no other way has led there before
                states.push_back(state);
            --state.made[reaction];
        }
    }
    return {};
}

PuzzleSolver::Counts PuzzleSolver::count(const std::vector<ReactionSource>& made) const
{
    Counts counts(reactions.size(), 0);
    for (const ReactionSource& source : made)
    {
        if (const LogicReactionInfo* reaction = reactions.find(source))
        {
            char& times = counts[reactions.indexOf(*reaction)];
            times = std::min<char>(times + 1, mostTimes);
        }
    }
    return counts;
}

std::vector<int> PuzzleSolver::numberStock(const Stock& stock) const
{
    std::vector<int> units(reactions.getNameCount());
    for (const auto& [element, count] : stock)
    {
        if (const auto number = reactions.findNumber(element))
            units[*number] = std::min(count, plenty);
    }
    return units;
}

std::vector<int> PuzzleSolver::findLeft(std::vector<int> units, const Counts& madeBefore, const Counts& made) const
{
    for (std::size_t reaction = 0; reaction < reactions.size(); ++reaction)
    {
        const int times = made[reaction] - madeBefore[reaction];
        if (times == 0)
            continue;
        for (const std::uint32_t element : reactions.getNumbered().sourcesOf(reaction))
            units[element] -= times;
        for (const std::uint32_t element : reactions.getNumbered().resultsOf(reaction))
            units[element] += times;
    }
    return units;
}

bool PuzzleSolver::canBeMade(std::size_t reaction, const std::vector<int>& units) const
{
    const NumberedReactions::Numbers sources = reactions.getNumbered().sourcesOf(reaction);
    return units[sources[0]] > 0 && units[sources[1]] > (sources[0] == sources[1] ? 1 : 0);
}
