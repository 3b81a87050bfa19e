#pragma once

#include "game/data/ReactionTable.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

// Finds the shortest way to the goal of a puzzle, where every reaction uses up its sources and is made at most three
// times.
class PuzzleSolver
{
public:
    using Stock = std::map<std::string, int>;    // units of each element
    struct Solution
    {
        int steps = 0;                      // none when the goal is there already
        LogicReactionInfo firstReaction;    // then empty too
    };

    PuzzleSolver() = default;
    PuzzleSolver(ReactionTable table, const std::string& goal);

    // From a stock, after the reactions in `made`. Nothing when there is no way, or when it is too long to be found.
    std::optional<Solution> solve(const Stock& stock, const std::vector<ReactionSource>& made) const;

private:
    // How often each reaction was made. That says all about a state of the game: what is left of the elements follows
    // from it.
    using Counts = std::string;

    Counts count(const std::vector<ReactionSource>& made) const;
    std::vector<int> numberStock(const Stock& stock) const;
    std::vector<int> findLeft(std::vector<int> units, const Counts& madeBefore, const Counts& made) const;
    bool canBeMade(std::size_t reaction, const std::vector<int>& units) const;

    ReactionTable reactions;
    std::string goal;
    std::vector<bool> givesGoal;    // for each reaction
};
