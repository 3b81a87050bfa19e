#pragma once

#include "game/data/LogicElementInfo.h"

#include <array>
#include <map>
#include <string>
#include <vector>

class Game;

// An element in a match game.
struct RozevOrezElement
{
    LogicElementInfo definition;
    bool found = false;        // by the player, in this match game
    bool justFound = false;    // its last opening was its first
};

// Two different elements and what comes of them, in the order of their names; "" where there is no second or third.
struct RozevOrezReaction
{
    std::string source1, source2;
    std::string result1, result2, result3;

    std::array<const std::string*, 3> getResults() const { return {&result1, &result2, &result3}; }
};

using MatchElements = std::map<std::string, RozevOrezElement>;

MatchElements getMatchElements(const Game& game);                      // its available elements, none of them found
std::vector<RozevOrezReaction> getMatchReactions(const Game& game);    // of its episode, in the order of their sources
// Whichever of the two is named first; null when they do not react.
const RozevOrezReaction* findMatchReaction(const std::vector<RozevOrezReaction>& reactions, const std::string& a,
                                           const std::string& b);

// With the kids-safe option on, a name counts only when it is an element of the game and not for adults.
bool isAllowed(const MatchElements& elements, const std::string& name);
bool areResultsAllowed(const MatchElements& elements, const RozevOrezReaction& reaction);

// Makes it in the package that the match game belongs to.
void applyReactionToMainGame(Game& game, const RozevOrezReaction& reaction);
