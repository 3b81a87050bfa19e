#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

// How much closer two letters stand than their widths say, from a font's OpenType table "GPOS".
class PairKerning
{
public:
    PairKerning() = default;
    explicit PairKerning(std::string_view fontFile);         // which stays where it is
    int getDistance(unsigned left, unsigned right) const;    // of two glyphs, in font units; mostly negative

private:
    // Offsets from the start of the table. Reading past its end gives 0.
    unsigned read(size_t offset) const;
    unsigned readLong(size_t offset) const { return read(offset) << 16 | read(offset + 2); }
    int findCovered(size_t coverage, unsigned glyph) const;    // -1 when it is not
    unsigned findClass(size_t classes, unsigned glyph) const;
    bool findPair(size_t subtable, unsigned left, unsigned right, int& distance) const;

    std::string_view table;
    std::vector<std::vector<size_t>> lookups;    // the subtables of each that is about pairs
};
