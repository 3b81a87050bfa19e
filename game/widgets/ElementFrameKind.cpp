/*
 * Turns the word for a frame in a layout or an event into its number, and a word it does not know,
 * or an empty one, into NoFrame.
 */
#include "game/widgets/ElementFrameKind.h"

#include <map>

int parseElementFrameKind(const std::string& word)
{
    static const std::map<std::string, ElementFrameKind> kinds = {
        {"solid", SolidFrame},
        {"noPair", NoPairFrame},
        {"final", FinalFrame},
        {"ghost", GhostFrame},
        {"transparency", TransparencyFrame},
    };
    const auto kind = kinds.find(word);
    return kind == kinds.end() ? NoFrame : kind->second;
}
