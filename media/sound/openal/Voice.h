#pragma once

#include "media/sound/openal/Library.h"

#include <cstdint>

class BaseSound;

namespace openal
{

// One playing of a sound.
class Voice
{
public:
    Voice(const BaseSound* owner, int channel, float volume);
    virtual ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    bool belongsTo(const BaseSound* sound) const { return sound == owner; }
    bool belongsTo(const BaseSound* sound, int number) const { return sound == owner && number == channel; }

    void fadeOut();    // and belong to no sound any more
    bool hasEnded();

    void setVolume(float volume);
    virtual int getPosition() const = 0;    // ms
    virtual void setPosition(int ms) = 0;

protected:
    virtual bool update() = 0;    // whether it still plays

    ALint get(ALenum what) const;
    float getVolume() const;

    ALuint source = 0;
    const BaseSound* owner;
    int channel;

private:
    int64_t end = 0;
};

}
