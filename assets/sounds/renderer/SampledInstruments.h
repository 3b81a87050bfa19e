#pragma once

#include "Score.h"

bool isSampled(const std::string& instrument);

// Lets FluidSynth play the parts whose instruments are in the sound font. It needs two files, named by adding to the
// path.
Clip playSampled(const std::vector<Part>& parts, const std::string& temporaryPath);
