#pragma once

#include "minigames/MatchElements.h"

#include <string>
#include <vector>

namespace qv_directmatch
{

// How likely an element is to fall onto the field.
struct TileWeight
{
    std::string name;
    int weight = 0;
    bool noPartner = false;    // nothing that is opened reacts with it, so it never falls
};

// What reacts in the swapping game, and what the player has opened in it.
class MatchRules
{
public:
    void buildTables(const Game& game);    // elements that are known already stay where they are
    const RozevOrezReaction* findReaction(const std::string& a, const std::string& b) const;    // null: none

    // Leaves only the four first elements open, and returns what reacts among them. The game opens the results, too, so
    // that more than four kinds fall.
    std::vector<const RozevOrezReaction*> startOver();
    int openReactionResults(const RozevOrezReaction& reaction);    // how many were new
    void open(const std::string& name);
    void markOpened();    // after a change of the list
    bool isOpened(const std::string& name) const;

    std::string chooseTileElement() const;    // at random, rather those that still have secrets
    const RozevOrezElement& getTileElement(const std::string& name) const;
    bool canPlay() const;    // some of the opened elements react

    MatchElements elements;
    std::vector<std::string> openedElements;    // in the order of their discovery

private:
    void addTileWeights();
    void recomputeWeights();

    std::vector<RozevOrezReaction> reactions;    // in the order of their sources
    std::vector<TileWeight> tileWeights;
};

}
