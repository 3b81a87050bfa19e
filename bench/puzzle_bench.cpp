// How long the solver looks for a way that doesn't exist, in a puzzle five times as rich as the largest of the game.
#include "game/puzzle/PuzzleSolver.h"

#include <chrono>
#include <cstdio>

int main()
{
    constexpr int elementCount = 45, rounds = 20;
    const auto nameOf = [](int element) { return "Element " + std::to_string(element % elementCount); };

    PuzzleSolver::Stock stock;
    std::vector<LogicReactionInfo> reactions;
    for (int i = 0; i < elementCount; ++i)
    {
        stock[nameOf(i)] = 2;
        for (const int partner : {i + 1, i + 2})
        {
            ReactionResult result;
            result.names = {nameOf(i * 7 + partner), nameOf(i * 3 + partner)};
            reactions.emplace_back(ReactionSource(nameOf(i), nameOf(partner)), result);
        }
    }
    const PuzzleSolver solver(ReactionTable(std::move(reactions)), "Unheard of");

    int solved = 0;
    const auto start = std::chrono::steady_clock::now();
    for (int round = 0; round < rounds; ++round)
        solved += solver.solve(stock, {}).has_value();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    std::printf("puzzle-solver: %.2f ms\n", time.count() / rounds);
    return solved;
}
