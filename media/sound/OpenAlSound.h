#pragma once

#include "media/sound/SoundFactory.h"

std::unique_ptr<SoundFactory> createOpenAlSoundFactory();    // null without a sound device
