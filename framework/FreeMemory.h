#pragma once

// What pictures and drawing leave free at each change of screen.
void keepFreeMemory();        // for the next ones, instead of asking the system each time
void giveBackFreeMemory();    // all of it to the system, but only once a second
