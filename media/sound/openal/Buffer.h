/*
 * Owns one OpenAL buffer from construction to destruction, so a context must be current for both.
 * fill copies the samples, which lets the caller reuse its vector at once.
 */
#pragma once

#include "media/sound/openal/Library.h"

#include <cstdint>
#include <vector>

namespace openal
{

// Samples that the sound device has taken over.
class Buffer
{
public:
    Buffer() { alGenBuffers(1, &id); }
    ~Buffer() { alDeleteBuffers(1, &id); }
    Buffer(const Buffer&) = delete;
    Buffer& operator=(const Buffer&) = delete;

    void fill(int channels, int rate, const std::vector<int16_t>& samples)
    {
        alBufferData(id, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                     samples.size() * sizeof(int16_t), rate);
    }

    ALuint id = 0;
};

}
