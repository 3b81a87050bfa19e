/*
 * Decides which elements react, which are open to the player and which fall as new tiles.
 * buildTables() loads the reactions and drops the weights; startOver(), open() and
 * openReactionResults() then change the opened list and pass through markOpened(), which brings
 * the found flags and the weights back in line with it. Code that edits openedElements directly
 * has to call markOpened() itself.
 */
#include "minigames/directmatch/MatchRules.h"

#include "core/Random.h"

#include <algorithm>

namespace qv_directmatch
{

void MatchRules::buildTables(const Game& game)
{
    MatchElements available = getMatchElements(game);
    reactions = getMatchReactions(game);
    std::erase_if(reactions,
                  [&](const RozevOrezReaction& reaction)
                  {
                      // Empty names pass, so a reaction may leave a source or result unused.
                      const auto isMissing = [&](const std::string* name)
                      { return !name->empty() && !available.contains(*name); };
                      return isMissing(&reaction.source1) || isMissing(&reaction.source2) ||
                             std::ranges::any_of(reaction.getResults(), isMissing);
                  });
    // Has to follow the filter, because merging moves entries out of available. Names already
    // present keep their old entry and its address.
    elements.merge(available);    // tiles refer to those that are there
    tileWeights.clear();
}

const RozevOrezReaction* MatchRules::findReaction(const std::string& a, const std::string& b) const
{
    const RozevOrezReaction* reaction = findMatchReaction(reactions, a, b);
    return reaction && areResultsAllowed(elements, *reaction) ? reaction : nullptr;
}

// What the player has opened

std::vector<const RozevOrezReaction*> MatchRules::startOver()
{
    // addTileWeights() only ever adds names, so without this elements of the previous game would
    // go on falling.
    tileWeights.clear();
    openedElements = {"Fire", "Water", "Earth", "Air"};
    markOpened();
    std::vector<const RozevOrezReaction*> reactions;
    // All 16 ordered pairs are tried, an element with itself included, so one reaction can be
    // listed more than once. The pointers lead into the member of the same name and last until the
    // next buildTables().
    for (const std::string& a : openedElements)
        for (const std::string& b : openedElements)
            if (const RozevOrezReaction* reaction = findReaction(a, b))
                reactions.push_back(reaction);
    return reactions;
}

int MatchRules::openReactionResults(const RozevOrezReaction& reaction)
{
    int count = 0;
    // Each result is looked up after the previous one was added, so a reaction that yields the
    // same new element twice counts it once.
    for (const std::string* name : reaction.getResults())
        if (!name->empty() && !isOpened(*name))
        {
            openedElements.push_back(*name);
            ++count;
        }
    markOpened();
    return count;
}

void MatchRules::open(const std::string& name)
{
    openedElements.push_back(name);
    markOpened();
}

bool MatchRules::isOpened(const std::string& name) const
{
    return std::ranges::find(openedElements, name) != openedElements.end();
}

void MatchRules::markOpened()
{
    for (auto& [name, element] : elements)
        element.found = false;
    // The flags are set before the weights, as recomputeWeights() goes through findReaction(),
    // which passes on these elements.
    for (const std::string& name : openedElements)
        elements[name].found = true;
    addTileWeights();
}

// New tiles

void MatchRules::addTileWeights()
{
    const size_t known = tileWeights.size();
    for (const std::string& name : openedElements)
        if (std::ranges::find(tileWeights, name, &TileWeight::name) == tileWeights.end())
            tileWeights.push_back({name});
    // A new name can change the weights of others: it is a new partner, and as a result it is no
    // longer a secret.
    if (tileWeights.size() > known)
        recomputeWeights();
}

void MatchRules::recomputeWeights()
{
    constexpr int openedResult = 3, secretResult = 10;

    const auto isKnown = [this](const std::string& name)
    { return std::ranges::find(tileWeights, name, &TileWeight::name) != tileWeights.end(); };
    for (TileWeight& tile : tileWeights)
    {
        tile.weight = 0;
        // Sums over all partners, the element itself included. A reaction with one known and one
        // secret result adds 3 + 10 = 13.
        for (const TileWeight& partner : tileWeights)
            if (const RozevOrezReaction* reaction = findReaction(tile.name, partner.name))
                for (const std::string* result : reaction->getResults())
                    if (!result->empty())
                        tile.weight += isKnown(*result) ? openedResult : secretResult;
        tile.noPartner = tile.weight == 0;
    }
}

std::string MatchRules::chooseTileElement() const
{
    int total = 0;
    for (const TileWeight& tile : tileWeights)
        total += tile.weight;

    // Walks through the weights as through adjoining sections: with 13, 3 and 10, a draw of 15
    // leaves 2 after the first and so picks the second. A weight of 0 has no section.
    int left = randomIndex(total);
    for (const TileWeight& tile : tileWeights)
    {
        if (left < tile.weight)
            return tile.name;
        left -= tile.weight;
    }
    return "";
}

const RozevOrezElement& MatchRules::getTileElement(const std::string& name) const
{
    const auto element = elements.find(name);
    if (element != elements.end())
        return element->second;
    // Unknown names still yield a tile: Fire, or else the first element. The table must not be
    // empty here.
    const auto fire = elements.find("Fire");
    return fire != elements.end() ? fire->second : elements.begin()->second;
}

bool MatchRules::canPlay() const
{
    // Without any weights all_of() is true, so the answer is no.
    return !std::ranges::all_of(tileWeights, &TileWeight::noPartner);
}

}
