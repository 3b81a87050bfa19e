/*
 * Copies the player's settings into the sound and music managers. A manager that doesn't exist is
 * skipped, so call this once they are there.
 */
#include "media/sound/SoundOptions.h"

#include "core/Config.h"
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"

void applySoundOptions()
{
    const Config& config = ::config();
    if (SoundManager* sounds = getSoundManager())
    {
        sounds->soundEffectsOn = config.getBool("options_sound");
        sounds->voicesOn = config.getBool("options_voice");
    }
    if (MusicManager* music = getMusicManager())
        music->appVolumeFactor() = config.getBool("options_music") ? 1 : 0;
}
