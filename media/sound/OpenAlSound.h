#pragma once

#include "media/sound/SoundFactory.h"

std::unique_ptr<SoundFactory> createOpenAlSoundFactory();    // silent as long as there is no sound device
