#pragma once

#include "Clip.h"

// The one room in which everything in the game sounds.
struct Room
{
    double share = 0.2;      // of the echo, compared with the direct sound
    double seconds = 1.4;    // until the echo has died away
};

void addEcho(Clip& clip, const Room& room);
