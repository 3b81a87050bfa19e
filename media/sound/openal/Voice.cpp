/*
 * Owns one OpenAL source and what all voices share: volume, fading and the question whether they
 * are over. Clearing the owner marks a voice as fading.
 */
#include "media/sound/openal/Voice.h"

#include "core/Clock.h"

namespace openal
{

Voice::Voice(const BaseSound* owner, int channel, float volume) : owner(owner), channel(channel)
{
    alGenSources(1, &source);
    alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
    setVolume(volume);
}

Voice::~Voice()
{
    alDeleteSources(1, &source);
}

// A sound that is cut off clicks, so it gets a moment to fade.
void Voice::fadeOut()
{
    setVolume(0);
    owner = nullptr;
    end = ofGetSystemTime() + 100;
}

bool Voice::hasEnded()
{
    // With an owner, asking also runs update, which keeps a stream supplied; a fading voice just
    // waits out its 100 ms.
    return owner ? !update() : ofGetSystemTime() >= end;
}

void Voice::setVolume(float volume)
{
    alSourcef(source, AL_GAIN, volume);
}

ALint Voice::get(ALenum what) const
{
    ALint value = 0;
    alGetSourcei(source, what, &value);
    return value;
}

float Voice::getVolume() const
{
    ALfloat volume = 0;
    alGetSourcef(source, AL_GAIN, &volume);
    return volume;
}

}
