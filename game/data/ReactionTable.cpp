/*
 * Reads reactions from XML or CSV and builds the table that finds one by its sources. A reader
 * collects them with their lines; the constructor then numbers the names, sorts by sources, drops
 * repeated ones and files the rest under a hash. A lookup goes the same way, from names to numbers
 * to hash, and compares the numbers in the end. It all rests on names and numbers having the same
 * order, so that equal sources give equal rows of numbers.
 */
#include "game/data/ReactionTable.h"

#include "core/CSVParser.h"
#include "core/Log.h"
#include "core/Xml.h"
#include "game/data/ElementTable.h"

#include <algorithm>
#include <numeric>
#include <unordered_set>

namespace
{
// The order counts, so the numbers have to come sorted. Different sources may share a hash: {0, 2}
// and {0, 0, 2} both give 2.
std::size_t hashOf(NumberedReactions::Numbers sources)
{
    std::size_t hash = 0;
    for (const std::uint32_t number : sources)
        hash = hash * 1'000'003 + number;
    return hash;
}

// Collects the reactions of a file and says what is wrong with them.
class ReactionReader
{
public:
    ReactionReader(const std::string& path, const ElementTable* elements) : path(path), checksNames(elements)
    {
        if (elements)
        {
            // The set holds views, so the element table has to outlive the reader.
            for (const auto& [name, element] : elements->elements)
                knownNames.insert(name);
        }
    }

    void add(int line, LogicReactionInfo reaction)
    {
        // An element with itself stands there twice and so counts as two. Unknown names are merely
        // reported further down, and their reaction stays.
        if (reaction.source.names.size() < 2 || reaction.result.names.empty())
        {
            ofLog(OF_WARNING, "%s:%d: a reaction needs two elements and a result, has \"%s\"", path, line,
                  reaction.toString());
            return;
        }
        checkNames(line, reaction.source);
        checkNames(line, reaction.result);
        reactions.push_back(std::move(reaction));
        // Grows in step with `reactions`, so that one index serves both.
        lines.push_back(line);
    }

    ReactionTable makeTable()
    {
        std::vector<std::size_t> repeated;
        // The list is moved away here, but the places in `repeated` still fit `lines`, which
        // stays.
        ReactionTable table(std::move(reactions), &repeated);
        for (const std::size_t reaction : repeated)
            ofLog(OF_WARNING, "%s:%d: these elements have a reaction already", path, lines[reaction]);
        return table;
    }

private:
    void checkNames(int line, const ReactionInfoBase& info) const
    {
        for (const std::string& name : info.names)
        {
            if (checksNames && !knownNames.contains(name))
                ofLog(OF_WARNING, "%s:%d: there is no element \"%s\"", path, line, name);
        }
    }

    const std::string& path;
    const bool checksNames;
    std::unordered_set<std::string_view> knownNames;
    std::vector<LogicReactionInfo> reactions;
    std::vector<int> lines;    // where they stand
};

void readNames(const TiXmlElement& reaction, char kind, ReactionInfoBase& info)
{
    // The first number without a name ends the list: of e0, e1 and e3 the last is not read.
    for (int number = 0;; ++number)
    {
        const std::string name = getXmlAttribute(&reaction, kind + std::to_string(number));
        if (name.empty())
            return;
        info.names.insert(name);
    }
}
}

ReactionTable::ReactionTable(std::vector<LogicReactionInfo> list, std::vector<std::size_t>* repeated)
{
    // Has to come first, since numbersOf leaves out names that have no number yet.
    numberNames(list);
    NumberedReactions unsorted;
    for (const LogicReactionInfo& reaction : list)
        unsorted.add(numbersOf(reaction.source), numbersOf(reaction.result));

    // Places are sorted instead of the reactions, so that `i` below still says where a reaction
    // stood in the list.
    std::vector<std::size_t> order(list.size());
    std::iota(order.begin(), order.end(), 0);
    // Stable, so that of equal sources the one that came first in the list stays in front and is
    // kept.
    std::ranges::stable_sort(
        order, [&](std::size_t a, std::size_t b)
        { return std::ranges::lexicographical_compare(unsorted.sourcesOf(a), unsorted.sourcesOf(b)); });

    reactions.reserve(list.size());
    places.reserve(list.size());
    for (const std::size_t i : order)
    {
        const NumberedReactions::Numbers sources = unsorted.sourcesOf(i);
        // Equal sources are neighbours after sorting, so a look at the last one kept is enough. If
        // the list has Fire,Water = Steam at 0 and Fire,Water = Mud at 1, Steam stays and 1 goes
        // to `repeated`.
        if (!reactions.empty() && std::ranges::equal(sources, numbered.sourcesOf(reactions.size() - 1)))
        {
            if (repeated)
                repeated->push_back(i);
            continue;
        }
        // The size before the push is the index that the reaction is about to get. `places`,
        // `numbered` and `reactions` must agree on it.
        places.emplace(hashOf(sources), reactions.size());
        numbered.add(sources, unsorted.resultsOf(i));
        reactions.push_back(std::move(list[i]));
    }
}

void ReactionTable::numberNames(const std::vector<LogicReactionInfo>& list)
{
    // Views of the list's own strings, which is fine as long as no reaction has been moved out of
    // it.
    std::unordered_set<std::string_view> found;
    for (const LogicReactionInfo& reaction : list)
    {
        found.insert(reaction.source.names.begin(), reaction.source.names.end());
        found.insert(reaction.result.names.begin(), reaction.result.names.end());
    }

    // The keys of `numbers` are views of these strings, so `names` must not change afterwards.
    // Moving the table keeps them valid, because the vector hands over its memory as it is.
    names.assign(found.begin(), found.end());
    std::ranges::sort(names);
    // The right side is evaluated first, before the new entry counts: Fire, Steam and Water get 0,
    // 1 and 2.
    for (const std::string& name : names)
        numbers[name] = static_cast<std::uint32_t>(numbers.size());
}

std::vector<std::uint32_t> ReactionTable::numbersOf(const ReactionInfoBase& info) const
{
    std::vector<std::uint32_t> found;
    found.reserve(info.names.size());
    for (const std::string& name : info.names)
    {
        // Unknown names are left out, and the caller can tell from the shorter result.
        if (const std::optional<std::uint32_t> number = findNumber(name))
            found.push_back(*number);
    }
    return found;
}

std::optional<std::uint32_t> ReactionTable::findNumber(const std::string& name) const
{
    const auto number = numbers.find(name);
    return number == numbers.end() ? std::nullopt : std::optional(number->second);
}

const LogicReactionInfo* ReactionTable::find(const ReactionSource& source) const
{
    const std::vector<std::uint32_t> sources = numbersOf(source);
    // A name that is in no reaction can't lead to one, and without this check the remaining
    // numbers might match a smaller set of sources.
    if (sources.size() < source.names.size())
        return nullptr;

    const std::size_t hash = hashOf(sources);
    for (auto place = places.find(hash); place != places.end() && place->first == hash; ++place)
    {
        // The hash alone doesn't decide, as other sources may have the same.
        if (std::ranges::equal(sources, numbered.sourcesOf(place->second)))
            return &reactions[place->second];
    }
    return nullptr;
}

ReactionTable readReactionListXml(const std::string& path, const ElementTable* elements)
{
    ReactionReader reader(path, elements);
    TiXmlDocument document;
    loadXmlDocument(document, path);
    const TiXmlElement* list = document.FirstChildElement("Reactions");
    for (auto* element : getXmlChildren(list, "Reaction"))
    {
        LogicReactionInfo reaction;
        readNames(*element, 'e', reaction.source);
        readNames(*element, 'r', reaction.result);
        reader.add(element->Row(), std::move(reaction));
    }
    return reader.makeTable();
}

ReactionTable readReactionListCsv(const std::string& path, const ElementTable* elements)
{
    ReactionReader reader(path, elements);
    CSVParser rows;
    if (!rows.parseFile(path))
        ofLog(OF_WARNING, "%s: the file is missing", path);

    for (int row = 0; row < rows.getRowCount(); ++row)
    {
        if (rows.getField(0, row).starts_with('#'))
            continue;    // a remark

        LogicReactionInfo reaction;
        // The first two columns are the sources and all further ones results, so a reaction of
        // three elements can't be written in this format.
        for (int column = 0; column < rows.getColumnCount(row); ++column)
            (column < 2 ? reaction.source.names : reaction.result.names).insert(rows.getField(column, row));
        reader.add(rows.getLine(row), std::move(reaction));
    }
    return reader.makeTable();
}
