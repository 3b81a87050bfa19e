#include "media/sound/openal/Output.h"

#include "core/Clock.h"
#include "core/Log.h"
#include "media/sound/openal/Stream.h"

#include <algorithm>

namespace openal
{

Output::Output()
{
    keepOpen();
    if (!isOpen())
        ofLog(OF_WARNING, "No sound device: the game plays silently until there is one");
}

Output::~Output()
{
    close();
}

static ALCcontext* openDevice()
{
    ALCdevice* const opened = alcOpenDevice(nullptr);
    if (!opened)
        return nullptr;
    // Without places to send sounds through effects, which the game has none of, it takes megabytes less.
    const ALCint attributes[] = {ALC_MAX_AUXILIARY_SENDS, 0, 0};
    ALCcontext* const made = alcCreateContext(opened, attributes);
    if (!made)
        alcCloseDevice(opened);    // it is there, but plays nothing
    return made;
}

// When the sound server starts, or starts anew, music goes on where it was. Effects are over by then.
void Output::keepOpen()
{
    if ((isOpen() && isDeviceThere()) || ofGetSystemTime() < nextTry)
        return;
    nextTry = ofGetSystemTime() + tryPause;
    tryPause = std::min(2 * tryPause, longestPause);
    ALCcontext* const next = isOpen() || loadLibrary() ? openDevice() : nullptr;
    if (!next)
        return;

    std::vector<Music> playing;
    for (const auto& voice : voices)
        if (const auto* stream = dynamic_cast<const Stream*>(voice.get()); stream && !stream->belongsTo(nullptr))
            playing.push_back(stream->getMusic());
    close();
    use(next);
    pause(paused);
    for (const Music& music : playing)
        voices.push_back(std::make_unique<Stream>(music));
    tryPause = shortestPause;
    ofLog(OF_NOTICE, "Sound: %s", alcGetString(device, ALC_ALL_DEVICES_SPECIFIER));
}

void Output::use(ALCcontext* opened)
{
    context = opened;
    device = alcGetContextsDevice(context);
    alcMakeContextCurrent(context);
}

void Output::close()
{
    voices.clear();
    effects.clear();
    if (!isOpen())
        return;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
    device = nullptr;
    context = nullptr;
}

void Output::pause(bool on)
{
    paused = on;
    if (!isOpen())
        return;
    if (paused)
        alcDevicePauseSOFT(device);
    else
        alcDeviceResumeSOFT(device);
}

}
