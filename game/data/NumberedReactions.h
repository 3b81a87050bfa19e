#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// Reactions with numbers in place of the elements' names, for rules that look at all of them at once.
class NumberedReactions
{
public:
    using Numbers = std::span<const std::uint32_t>;

    void add(Numbers sources, Numbers results);
    std::size_t size() const { return places.size(); }
    Numbers sourcesOf(std::size_t reaction) const;
    Numbers resultsOf(std::size_t reaction) const;

private:
    struct Place
    {
        std::uint32_t sources, results, end;    // where they begin in `elements`
    };

    std::vector<std::uint32_t> elements;
    std::vector<Place> places;
};
