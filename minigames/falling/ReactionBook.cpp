/*
 * Holds the elements and reactions of a game and answers questions about them by name.
 * buildElementTables() has to run first, since all else looks into its two tables. The found marks
 * live in the elements themselves and are set again from a list of names by restoreFound().
 */
#include "minigames/falling/ReactionBook.h"

#include <algorithm>

// Replaces both tables, so pointers to elements or reactions obtained earlier must not be used
// afterwards.
void ReactionBook::buildElementTables(const Game& game)
{
    elements = getMatchElements(game);
    reactions = getMatchReactions(game);
}

RozevOrezElement* ReactionBook::findElement(const std::string& name)
{
    const auto element = elements.find(name);
    return element == elements.end() ? nullptr : &element->second;
}

const RozevOrezReaction* ReactionBook::findReaction(const std::string& a, const std::string& b) const
{
    return findMatchReaction(reactions, a, b);
}

std::vector<std::string> ReactionBook::partners(const std::string& name) const
{
    std::vector<std::string> names;
    for (const RozevOrezReaction& reaction : reactions)
        if (reaction.source1 == name || reaction.source2 == name)
            names.push_back(reaction.source1 == name ? reaction.source2 : reaction.source1);
    return names;
}

bool ReactionBook::hasNoPartners(const std::string& name) const
{
    // An empty name gives false, so it is not taken for an element that has reached its end.
    return !name.empty() && partners(name).empty();
}

bool ReactionBook::hasUnfoundPartner(const std::string& name) const
{
    return std::ranges::any_of(partners(name),
                               [this](const std::string& partner)
                               {
                                   const auto element = elements.find(partner);
                                   return element != elements.end() && !element->second.found;
                               });
}

bool ReactionBook::isAllowed(const std::string& name) const
{
    return elements.contains(name) && ::isAllowed(elements, name);
}

bool ReactionBook::resultsAllowed(const RozevOrezReaction& reaction) const
{
    // Unused result names are empty and do not forbid a reaction.
    return std::ranges::all_of(reaction.getResults(),
                               [this](const std::string* name) { return name->empty() || isAllowed(*name); });
}

// What the player has found

std::vector<std::string> ReactionBook::foundNames() const
{
    std::vector<std::string> names;
    for (const auto& [name, element] : elements)
        if (element.found)
            names.push_back(name);
    return names;
}

int ReactionBook::restoreFound(const std::vector<std::string>& names)
{
    // Old marks are cleared first, so the list alone decides. Unknown names are skipped and not
    // counted.
    for (auto& [name, element] : elements)
        element.found = element.justFound = false;
    int count = 0;
    for (const std::string& name : names)
        if (RozevOrezElement* element = findElement(name))
        {
            element->found = true;
            ++count;
        }
    return count;
}
