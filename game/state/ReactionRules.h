#pragma once

#include "game/data/NumberedReactions.h"

#include <cstdint>
#include <vector>

// One for each name of a reaction table or each reaction in it.
using Marks = std::vector<char>;

bool areAllMarked(NumberedReactions::Numbers elements, const Marks& marks);

// What gives something that is not known yet and was not told. `ready`: only of these elements; null: of any.
std::vector<std::uint32_t> findNewReactions(const NumberedReactions& reactions, const Marks& known, const Marks& told,
                                            const Marks* ready);

// Which elements something can still be made of, and which of them have their partner already.
struct ElementUses
{
    Marks isUsed, hasPair;
};
ElementUses findElementUses(const NumberedReactions& reactions, const Marks& opened);
