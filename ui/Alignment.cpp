/*
 * Looks up a short position name and combines its horizontal and vertical digits with a flag for
 * rounding.
 */
#include "ui/Alignment.h"

#include <map>

int parseAlignment(const std::string& name)
{
    static const std::map<std::string, int> places = {
        {"NW", AlignTop | AlignLeft},
        {"N", AlignTop | AlignCenter},
        {"NE", AlignTop | AlignRight},
        {"W", AlignMiddle | AlignLeft},
        {"C", AlignMiddle | AlignCenter},
        {"E", AlignMiddle | AlignRight},
        {"SW", AlignBottom | AlignLeft},
        {"S", AlignBottom | AlignCenter},
        {"SE", AlignBottom | AlignRight},
        {"CH", AlignCenter},
        {"CV", AlignMiddle},
    };

    // A trailing small s is cut off before the lookup: "SEs" finds 0x33 and gives 0x133, while
    // "SE" gives 0x233.
    const bool exact = name.ends_with('s');
    const auto found = places.find(exact ? name.substr(0, name.size() - 1) : name);
    if (found == places.end())
        return AlignWhole;
    return found->second | (exact ? AlignExact : AlignWhole);
}
