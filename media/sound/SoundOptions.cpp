#include "media/sound/SoundOptions.h"

#include "core/Application.h"
#include "core/Config.h"
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"

void applySoundOptions()
{
    Application& application = *Application::instance();
    const Config& config = *application.getConfig();
    if (SoundManager* sounds = application.getSoundManager())
    {
        sounds->soundEffectsOn = config.getBool("options_sound");
        sounds->voicesOn = config.getBool("options_voice");
    }
    if (MusicManager* music = application.getMusicManager())
        music->appVolumeFactor() = config.getBool("options_music") ? 1 : 0;
}
