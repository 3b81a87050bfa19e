#pragma once

#include <string>

// The frame that tells how things stand with an element.
enum ElementFrameKind
{
    NoFrame = 0,
    SolidFrame = 2,
    NoPairFrame = 3,          // nothing that the player has reacts with it
    FinalFrame = 4,           // nothing at all reacts with it
    GhostFrame = 5,           // locked for a time
    TransparencyFrame = 6,    // only the picture and its name
};

int parseElementFrameKind(const std::string& word);    // "solid", "noPair", "final", "ghost", "transparency"; else 0
