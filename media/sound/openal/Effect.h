/*
 * Shares its buffer, so several effects can play the same samples at once, and the samples live
 * until the last of them is gone.
 */
#pragma once

#include "media/sound/openal/Buffer.h"
#include "media/sound/openal/Voice.h"

#include <memory>

namespace openal
{

// Plays what was decoded on loading.
class Effect : public Voice
{
public:
    Effect(const BaseSound* owner, int channel, float volume, std::shared_ptr<const Buffer> sound, bool loop);
    ~Effect() override;

    int getPosition() const override;
    void setPosition(int ms) override;

private:
    bool update() override;

    std::shared_ptr<const Buffer> buffer;
};

}
