#pragma once

#include "media/sound/SoundFile.h"
#include "media/sound/openal/Buffer.h"
#include "media/sound/openal/Voice.h"

#include <array>
#include <memory>

namespace openal
{

// What is needed to play on after the device has gone.
struct Music
{
    const BaseSound* owner;
    int channel;
    float volume;
    std::shared_ptr<SoundFile> file;
    bool loop;
    int position = 0;    // ms
};

// Decodes ahead of what is heard, a little in each frame of the game.
class Stream : public Voice
{
public:
    explicit Stream(const Music& music);
    ~Stream() override;

    int getPosition() const override;
    void setPosition(int ms) override;
    Music getMusic() const;

private:
    bool update() override;
    bool decodePiece();
    void takeBackHeard();
    void clearQueue();

    std::shared_ptr<SoundFile> file;
    bool loop;
    std::array<Buffer, 8> buffers;    // used in turn
    size_t queued = 0, heard = 0;
    std::vector<int16_t> samples;
    int64_t heardFrames = 0;    // up to the first buffer that waits or plays
};

}
