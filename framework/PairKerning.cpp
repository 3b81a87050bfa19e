#include "framework/PairKerning.h"

#include <bit>
#include <set>

namespace
{
constexpr unsigned pairLookup = 2, extensionLookup = 9;

constexpr unsigned tagOf(const char (&name)[5])
{
    return name[0] << 24 | name[1] << 16 | name[2] << 8 | name[3];
}
}

PairKerning::PairKerning(std::string_view fontFile) : table(fontFile)
{
    size_t start = 0, length = 0;
    for (unsigned i = 0; i < read(4); ++i)
        if (const size_t entry = 12 + 16 * i; readLong(entry) == tagOf("GPOS"))
            start = readLong(entry + 8), length = readLong(entry + 12);
    table = start < fontFile.size() ? fontFile.substr(start, length) : "";

    const size_t features = read(6), lookupList = read(8);
    std::set<unsigned> wanted;
    for (unsigned i = 0; i < read(features); ++i)
    {
        const size_t record = features + 2 + 6 * i, feature = features + read(record + 4);
        for (unsigned k = 0; readLong(record) == tagOf("kern") && k < read(feature + 2); ++k)
            wanted.insert(read(feature + 4 + 2 * k));
    }

    for (const unsigned index : wanted)
    {
        const size_t lookup = lookupList + read(lookupList + 2 + 2 * index);
        std::vector<size_t> subtables;
        for (unsigned i = 0; i < read(lookup + 4); ++i)
        {
            const size_t subtable = lookup + read(lookup + 6 + 2 * i);
            if (read(lookup) == pairLookup)
                subtables.push_back(subtable);
            else if (read(lookup) == extensionLookup && read(subtable + 2) == pairLookup)
                subtables.push_back(subtable + readLong(subtable + 4));
        }
        lookups.push_back(subtables);
    }
}

int PairKerning::getDistance(unsigned left, unsigned right) const
{
    int sum = 0;
    for (const auto& subtables : lookups)
        for (const size_t subtable : subtables)
            if (findPair(subtable, left, right, sum))
                break;    // the first one that knows the pair counts
    return sum;
}

bool PairKerning::findPair(size_t subtable, unsigned left, unsigned right, int& distance) const
{
    const int covered = findCovered(subtable + read(subtable + 2), left);
    if (covered < 0)
        return false;

    // What is said about each of the two: a number for each bit. The third one moves what follows.
    const unsigned leftValues = read(subtable + 4), rightValues = read(subtable + 6);
    const size_t pairSize = 2 * (std::popcount(leftValues) + std::popcount(rightValues));
    const auto add = [&](size_t values)
    {
        if (leftValues & 4)
            distance += static_cast<int16_t>(read(values + 2 * std::popcount(leftValues & 3)));
        return true;
    };

    if (read(subtable) == 2)    // by classes of letters
    {
        const unsigned row = findClass(subtable + read(subtable + 8), left);
        const unsigned column = findClass(subtable + read(subtable + 10), right);
        return add(subtable + 16 + (row * read(subtable + 14) + column) * pairSize);
    }
    const size_t pairs = subtable + read(subtable + 10 + 2 * covered);
    for (unsigned i = 0; i < read(pairs); ++i)
        if (const size_t pair = pairs + 2 + i * (2 + pairSize); read(pair) == right)
            return add(pair + 2);
    return false;
}

int PairKerning::findCovered(size_t coverage, unsigned glyph) const
{
    for (unsigned i = 0; i < read(coverage + 2); ++i)
    {
        if (read(coverage) == 1 && read(coverage + 4 + 2 * i) == glyph)
            return i;
        const size_t range = coverage + 4 + 6 * i;
        if (read(coverage) == 2 && glyph >= read(range) && glyph <= read(range + 2))
            return read(range + 4) + glyph - read(range);
    }
    return -1;
}

unsigned PairKerning::findClass(size_t classes, unsigned glyph) const
{
    if (read(classes) == 1)
    {
        const unsigned first = read(classes + 2);
        return glyph >= first && glyph < first + read(classes + 4) ? read(classes + 6 + 2 * (glyph - first)) : 0;
    }
    for (unsigned i = 0; i < read(classes + 2); ++i)
        if (const size_t range = classes + 4 + 6 * i; glyph >= read(range) && glyph <= read(range + 2))
            return read(range + 4);
    return 0;
}

unsigned PairKerning::read(size_t offset) const
{
    const auto byte = [&](size_t place) { return static_cast<uint8_t>(table[place]); };
    return offset + 2 <= table.size() ? byte(offset) << 8 | byte(offset + 1) : 0;
}
