/*
 * Plays one fully decoded buffer on the source that Voice owns, starting in the constructor. It
 * counts as ended as soon as the source no longer plays. Positions are converted between
 * milliseconds and OpenAL's seconds: 1500 ms is 1.5.
 */
#include "media/sound/openal/Effect.h"

#include <cmath>

namespace openal
{

Effect::Effect(const BaseSound* owner, int channel, float volume, std::shared_ptr<const Buffer> sound, bool loop)
    : Voice(owner, channel, volume), buffer(std::move(sound))
{
    alSourcei(source, AL_BUFFER, buffer->id);
    alSourcei(source, AL_LOOPING, loop);
    alSourcePlay(source);
}

Effect::~Effect()
{
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);    // a buffer in use cannot go
}

int Effect::getPosition() const
{
    ALfloat seconds = 0;
    alGetSourcef(source, AL_SEC_OFFSET, &seconds);
    return std::lround(seconds * 1000);
}

void Effect::setPosition(int ms)
{
    alSourcef(source, AL_SEC_OFFSET, ms / 1000.0f);
}

bool Effect::update()
{
    return get(AL_SOURCE_STATE) == AL_PLAYING;
}

}
