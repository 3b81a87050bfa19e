#pragma once

#include "minigames/MatchElements.h"

#include <string>
#include <vector>

// The elements of a falling game and what they do to each other, and which of them the player has found.
class ReactionBook
{
public:
    void buildElementTables(const Game& game);

    RozevOrezElement* findElement(const std::string& name);    // null for an unknown name
    const RozevOrezReaction* findReaction(const std::string& a, const std::string& b) const;    // null: none
    std::vector<std::string> partners(const std::string& name) const;
    bool hasNoPartners(const std::string& name) const;
    bool hasUnfoundPartner(const std::string& name) const;
    bool isAllowed(const std::string& name) const;    // there, and not hidden by the kids-safe option
    bool resultsAllowed(const RozevOrezReaction& reaction) const;

    std::vector<std::string> foundNames() const;
    int restoreFound(const std::vector<std::string>& names);    // only these; how many of them there are

    MatchElements elements;
    std::vector<RozevOrezReaction> reactions;    // in the order of their sources
};
