#pragma once

#include "game/data/LogicReactionInfo.h"
#include "game/data/NumberedReactions.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct ElementTable;

// What the elements of a game give together, in the order of the sources. A pair is found at once, however many there
// are.
class ReactionTable
{
public:
    ReactionTable() = default;
    // Of several with the same sources the first counts; `repeated` takes the places of the others in the list.
    explicit ReactionTable(std::vector<LogicReactionInfo> list, std::vector<std::size_t>* repeated = nullptr);
    ReactionTable(ReactionTable&&) = default;
    ReactionTable& operator=(ReactionTable&&) = default;

    const LogicReactionInfo* find(const ReactionSource& source) const;    // null when nothing comes of it
    std::size_t indexOf(const LogicReactionInfo& reaction) const { return &reaction - reactions.data(); }

    auto begin() const { return reactions.begin(); }
    auto end() const { return reactions.end(); }
    const LogicReactionInfo& operator[](std::size_t index) const { return reactions[index]; }
    std::size_t size() const { return reactions.size(); }
    bool empty() const { return reactions.empty(); }

    // The same with a number for each name, in the order of the names.
    const NumberedReactions& getNumbered() const { return numbered; }
    std::size_t getNameCount() const { return names.size(); }
    std::optional<std::uint32_t> findNumber(const std::string& name) const;

private:
    void numberNames(const std::vector<LogicReactionInfo>& list);
    std::vector<std::uint32_t> numbersOf(const ReactionInfoBase& info) const;

    std::vector<LogicReactionInfo> reactions;
    NumberedReactions numbered;
    std::vector<std::string> names;
    std::unordered_map<std::string_view, std::uint32_t> numbers;    // of the names
    std::unordered_multimap<std::size_t, std::uint32_t> places;     // of the reactions, by the hash of their sources
};

// Both report names that are no elements, when these are given.
// <Reactions><Reaction e0="Fire" e1="Water" r0="Steam"/>...
ReactionTable readReactionListXml(const std::string& path, const ElementTable* elements = nullptr);
// Fire, Water, Steam
ReactionTable readReactionListCsv(const std::string& path, const ElementTable* elements = nullptr);
