#pragma once

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

// clang-format off
#define OPENAL_FUNCTIONS(X) \
    X(alBufferData) X(alDeleteBuffers) X(alDeleteSources) X(alGenBuffers) X(alGenSources) X(alGetBufferi) \
    X(alGetSourcef) X(alGetSourcei) X(alSourcePlay) X(alSourceQueueBuffers) X(alSourceStop) \
    X(alSourceUnqueueBuffers) X(alSourcef) X(alSourcei) X(alcCloseDevice) X(alcCreateContext) \
    X(alcDestroyContext) X(alcDevicePauseSOFT) X(alcDeviceResumeSOFT) X(alcGetContextsDevice) \
    X(alcGetCurrentContext) X(alcGetIntegerv) X(alcGetString) X(alcMakeContextCurrent) X(alcOpenDevice)
// clang-format on

// The game isn't linked to OpenAL. In here, the names of its functions mean those of the library that was loaded last.
namespace openal
{

#define DECLARE(name) extern decltype(&::name) name;
OPENAL_FUNCTIONS(DECLARE)
#undef DECLARE

bool loadLibrary();      // anew, if it was there already
bool isDeviceThere();    // the one in use

}
