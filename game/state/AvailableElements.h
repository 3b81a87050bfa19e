#pragma once

#include "game/data/ReactionTable.h"
#include "game/state/ElementInfo.h"
#include "game/state/ReactionRules.h"

#include <memory>
#include <vector>

class LogicEpisode;

// What the kids-safe option leaves of a game: its elements and groups, which of them the player has opened, and the
// reactions that take and give no others.
class AvailableElements
{
public:
    void choose(const LogicEpisode& episode, std::vector<ElementInfo>& all, bool kidsSafe);    // none is open then
    bool open(ElementInfo& element);           // if it is left; whether it is the first of its group
    void close(const ElementInfo& element);    // a group without elements closes, too
    void closeAll();
    Marks mark(const ElementMap& chosen) const;    // in the reactions

    ElementMap elements, opened;
    GroupMap groups, openedGroups;
    std::map<std::string, ElementMap> openedByGroup;
    std::shared_ptr<const ReactionTable> reactions = std::make_shared<const ReactionTable>();

private:
    void chooseReactions(const LogicEpisode& episode, std::vector<ElementInfo>& all);
    void setReactions(std::shared_ptr<const ReactionTable> table, std::vector<ElementInfo>& all);
};
