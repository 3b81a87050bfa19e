#pragma once

#include "Score.h"

#include <functional>

// Plays one note into a clip with a single channel's worth of samples.
using MadeInstrument = std::function<std::vector<float>(const Note&)>;

// Instruments computed from scratch: "glass", "drop" and "wind". None when the name is another's.
MadeInstrument findMadeInstrument(const std::string& name);

void playMade(Clip& clip, const Part& part, const MadeInstrument& instrument);
