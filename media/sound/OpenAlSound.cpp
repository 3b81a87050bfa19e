/*
 * Implements sounds on an OpenAL output that the factory shares with them. A sound holds no voices
 * itself: play() adds one to the output's list, marked with the sound and its channel, and later
 * calls search for it there. The factory's update() has to be called regularly, since it erases
 * the voices that have ended. Each playing of music reads the file through a decoder of its own,
 * while the playings of an effect share a buffer.
 */
#include "media/sound/OpenAlSound.h"

#include "core/Log.h"
#include "media/sound/SoundFile.h"
#include "media/sound/openal/Effect.h"
#include "media/sound/openal/Output.h"
#include "media/sound/openal/Stream.h"

namespace
{

// Effects are decoded on loading, music piece by piece while it plays.
class OpenAlSound : public BaseSound
{
public:
    explicit OpenAlSound(std::shared_ptr<openal::Output> output) : output(std::move(output)) {}
    ~OpenAlSound() override
    {
        // The voices belong to the output and may fade out after this object has gone.
        for (const auto& voice : output->voices)
            if (voice->belongsTo(this))
                voice->fadeOut();
        // Entries are keyed by address. One left behind could pass its buffer to a later sound
        // created at the same place.
        output->effects.erase(this);
    }

    bool load(const std::string& file, bool stream) override
    {
        auto opened = std::make_unique<SoundFile>(file);
        if (!opened->isOpen())
        {
            ofLog(OF_ERROR, "%s: no mono or stereo sound", file);
            return false;
        }
        // Set only after the file has opened, so play() refuses a sound that was never loaded.
        path = file;
        isMusic = stream;
        if (isMusic)
            music = std::move(opened);
        else
            decode(*opened);
        return true;
    }

    bool play(int channel, bool loop, float volume) override
    {
        // Leaves one voice per channel to be found; the former one fades out while the new one
        // begins.
        stop(channel);
        // Without a device the caller may simply try again later, as the sound keeps what it has
        // loaded.
        if (path.empty() || !output->isOpen())
            return false;
        if (isMusic)
            output->voices.push_back(
                std::make_unique<openal::Stream>(openal::Music{this, channel, volume, takeMusic(), loop}));
        else
            output->voices.push_back(std::make_unique<openal::Effect>(this, channel, volume, getBuffer(), loop));
        return true;
    }

    void stop(int channel) override
    {
        // The voice stays in the list for its fade and is erased by a later update().
        if (openal::Voice* voice = findVoice(channel))
            voice->fadeOut();
    }

    bool isPlaying(int channel) const override { return findVoice(channel) != nullptr; }

    void setVolume(int channel, float volume) override
    {
        if (openal::Voice* voice = findVoice(channel))
            voice->setVolume(volume);
    }

    int getPosition(int channel) const override
    {
        const openal::Voice* voice = findVoice(channel);
        return voice ? voice->getPosition() : 0;
    }

    void setPosition(int channel, int ms) override
    {
        if (openal::Voice* voice = findVoice(channel))
            voice->setPosition(ms);
    }

private:
    // Null when nothing plays on the channel. The pointer holds only until the list of voices
    // changes, so it is not to be kept.
    openal::Voice* findVoice(int channel) const
    {
        for (const auto& voice : output->voices)
            if (voice->belongsTo(this, channel))
                return voice.get();
        return nullptr;
    }

    // Each playing has a place of its own in the file.
    std::unique_ptr<SoundFile> takeMusic() { return music ? std::move(music) : std::make_unique<SoundFile>(path); }

    void decode(SoundFile& decoder)
    {
        std::vector<int16_t> piece;
        // An empty piece marks the end of the file.
        for (decoder.read(piece); !piece.empty(); decoder.read(piece))
            samples.insert(samples.end(), piece.begin(), piece.end());
        channels = decoder.getChannels();
        rate = decoder.getRate();
    }

    // The device takes the samples over. Another one gets them from the file.
    std::shared_ptr<const openal::Buffer> getBuffer()
    {
        // A reference into the map: the assignment below also stores the buffer for the next
        // playing on this output.
        std::shared_ptr<const openal::Buffer>& known = output->effects[this];
        if (!known)
        {
            if (samples.empty())
            {
                SoundFile decoder(path);
                decode(decoder);
            }
            const auto buffer = std::make_shared<openal::Buffer>();
            buffer->fill(channels, rate, samples);
            // The buffer has its own copy in the device by now, so the memory is given back. An
            // empty vector also tells the next call to read the file.
            samples = std::vector<int16_t>();    // {} would only empty it
            known = buffer;
        }
        return known;
    }

    // Shared, so that a sound may outlive its factory.
    std::shared_ptr<openal::Output> output;
    std::string path;    // of the file; empty until it is loaded
    bool isMusic = false;
    std::unique_ptr<SoundFile> music;    // that was not heard yet
    std::vector<int16_t> samples;    // of an effect that was not heard yet
    int channels = 1, rate = 1;
};

class OpenAlSoundFactory : public SoundFactory
{
public:
    explicit OpenAlSoundFactory(std::shared_ptr<openal::Output> output) : output(std::move(output)) {}

    std::unique_ptr<BaseSound> createSound() override { return std::make_unique<OpenAlSound>(output); }
    void update() override
    {
        output->keepOpen();
        // Erased here and not in stop(), which would cut the fade short.
        std::erase_if(output->voices, [](const auto& voice) { return voice->hasEnded(); });
    }
    void pauseAll(bool paused) override { output->pause(paused); }

private:
    std::shared_ptr<openal::Output> output;
};

}

// Gives a factory even without a sound device; play() then returns false until an output is open.
std::unique_ptr<SoundFactory> createOpenAlSoundFactory()
{
    return std::make_unique<OpenAlSoundFactory>(std::make_shared<openal::Output>());
}
