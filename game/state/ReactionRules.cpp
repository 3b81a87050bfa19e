/*
 * Scans a numbered reaction table against marks, which are indexed by the table's own element and
 * reaction numbers, to find what can still be discovered and which elements are of use.
 */
#include "game/state/ReactionRules.h"

#include <algorithm>

bool areAllMarked(NumberedReactions::Numbers elements, const Marks& marks)
{
    // An empty list counts as marked.
    return std::ranges::all_of(elements, [&](std::uint32_t element) { return marks[element] != 0; });
}

std::vector<std::uint32_t> findNewReactions(const NumberedReactions& reactions, const Marks& known, const Marks& told,
                                            const Marks* ready)
{
    std::vector<std::uint32_t> found;
    for (std::uint32_t reaction = 0; reaction < reactions.size(); ++reaction)
    {
        const bool canBeMade = !ready || areAllMarked(reactions.sourcesOf(reaction), *ready);
        // One unknown result is enough: a reaction that gives a known and an unknown element is
        // still found.
        if (canBeMade && !told[reaction] && !areAllMarked(reactions.resultsOf(reaction), known))
            found.push_back(reaction);
    }
    return found;
}

ElementUses findElementUses(const NumberedReactions& reactions, const Marks& opened)
{
    ElementUses uses{Marks(opened.size()), Marks(opened.size())};
    for (std::size_t reaction = 0; reaction < reactions.size(); ++reaction)
    {
        const NumberedReactions::Numbers sources = reactions.sourcesOf(reaction);
        const bool canBeMade = areAllMarked(sources, opened);
        for (const std::uint32_t element : sources)
        {
            uses.isUsed[element] = true;
            // One reaction that can be made is enough; later ones do not take the mark back.
            uses.hasPair[element] |= canBeMade;
        }
    }
    return uses;
}
