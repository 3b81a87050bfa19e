/*
 * Packs the numbers of all reactions into one vector and gives out views of it, which don't
 * outlast a later add that makes the vector grow.
 */
#include "game/data/NumberedReactions.h"

void NumberedReactions::add(Numbers sources, Numbers results)
{
    const auto start = static_cast<std::uint32_t>(elements.size());
    // Sources {0, 2} and results {1}, added first, get the place {0, 2, 3}.
    const auto middle = static_cast<std::uint32_t>(start + sources.size());
    elements.insert(elements.end(), sources.begin(), sources.end());
    elements.insert(elements.end(), results.begin(), results.end());
    places.push_back({start, middle, static_cast<std::uint32_t>(elements.size())});
}

NumberedReactions::Numbers NumberedReactions::sourcesOf(std::size_t reaction) const
{
    return Numbers(elements).subspan(places[reaction].sources, places[reaction].results - places[reaction].sources);
}

NumberedReactions::Numbers NumberedReactions::resultsOf(std::size_t reaction) const
{
    return Numbers(elements).subspan(places[reaction].results, places[reaction].end - places[reaction].results);
}
