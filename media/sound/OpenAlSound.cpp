#include "media/sound/OpenAlSound.h"

#include "core/Clock.h"
#include "core/Log.h"
#include "media/sound/SoundFile.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace
{

constexpr int decodingStep = 8192;    // frames, a fifth of a second

class Buffer
{
public:
    Buffer() { alGenBuffers(1, &id); }
    ~Buffer() { alDeleteBuffers(1, &id); }
    Buffer(const Buffer&) = delete;
    Buffer& operator=(const Buffer&) = delete;

    void fill(const SoundFile& file, const std::vector<int16_t>& samples)
    {
        alBufferData(id, file.getChannels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                     samples.size() * sizeof(int16_t), file.getRate());
    }

    ALuint id = 0;
};

// One playing of a sound.
class Voice
{
public:
    Voice(const BaseSound* owner, int channel, float volume) : owner(owner), channel(channel)
    {
        alGenSources(1, &source);
        alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        setVolume(volume);
    }
    virtual ~Voice() { alDeleteSources(1, &source); }
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    bool belongsTo(const BaseSound* sound) const { return sound == owner; }
    bool belongsTo(const BaseSound* sound, int number) const { return sound == owner && number == channel; }

    // A sound that is cut off clicks, so it gets a moment to fade.
    void fadeOut()
    {
        setVolume(0);
        owner = nullptr;
        end = ofGetSystemTime() + 100;
    }
    bool hasEnded() { return owner ? !update() : ofGetSystemTime() >= end; }

    void setVolume(float volume) { alSourcef(source, AL_GAIN, volume); }
    virtual int getPosition() const = 0;
    virtual void setPosition(int ms) = 0;

protected:
    virtual bool update() = 0;    // whether it still plays

    ALint get(ALenum what) const
    {
        ALint value = 0;
        alGetSourcei(source, what, &value);
        return value;
    }

    ALuint source = 0;

private:
    const BaseSound* owner;
    int channel;
    int64_t end = 0;
};

// Plays what was decoded on loading.
class Effect : public Voice
{
public:
    Effect(const BaseSound* owner, int channel, float volume, std::shared_ptr<const Buffer> sound, bool loop)
        : Voice(owner, channel, volume), buffer(std::move(sound))
    {
        alSourcei(source, AL_BUFFER, buffer->id);
        alSourcei(source, AL_LOOPING, loop);
        alSourcePlay(source);
    }
    ~Effect() override
    {
        alSourceStop(source);
        alSourcei(source, AL_BUFFER, 0);    // a buffer in use cannot go
    }

    int getPosition() const override
    {
        ALfloat seconds = 0;
        alGetSourcef(source, AL_SEC_OFFSET, &seconds);
        return std::lround(seconds * 1000);
    }
    void setPosition(int ms) override { alSourcef(source, AL_SEC_OFFSET, ms / 1000.0f); }

private:
    bool update() override { return get(AL_SOURCE_STATE) == AL_PLAYING; }

    std::shared_ptr<const Buffer> buffer;
};

// Decodes ahead of what is heard, a little in each frame of the game.
class Stream : public Voice
{
public:
    Stream(const BaseSound* owner, int channel, float volume, const std::string& path, bool loop)
        : Voice(owner, channel, volume), file(path), loop(loop)
    {
        update();
    }
    ~Stream() override { clearQueue(); }

    int getPosition() const override
    {
        const int64_t frame = heardFrames + get(AL_SAMPLE_OFFSET);
        return std::lround(frame % file.getLength() * 1000.0 / file.getRate());
    }

    void setPosition(int ms) override
    {
        clearQueue();
        heardFrames = int64_t(ms) * file.getRate() / 1000;
        file.seek(heardFrames);
        update();
    }

private:
    bool update() override
    {
        takeBackHeard();
        for (int piece = 0; piece < 2 && queued - heard < buffers.size() && decodePiece(); ++piece)
            ;
        if (get(AL_BUFFERS_QUEUED) == 0)
            return false;
        if (get(AL_SOURCE_STATE) != AL_PLAYING)
            alSourcePlay(source);    // at the start, or when a long frame let it run dry
        return true;
    }

    bool decodePiece()
    {
        file.read(samples, decodingStep);
        if (samples.empty() && loop)
        {
            file.seek(0);
            file.read(samples, decodingStep);
        }
        if (samples.empty())
            return false;

        Buffer& buffer = buffers[queued++ % buffers.size()];
        buffer.fill(file, samples);
        alSourceQueueBuffers(source, 1, &buffer.id);
        return true;
    }

    void takeBackHeard()
    {
        for (ALint processed = get(AL_BUFFERS_PROCESSED); processed > 0; --processed, ++heard)
        {
            ALuint buffer;
            ALint bytes;
            alSourceUnqueueBuffers(source, 1, &buffer);
            alGetBufferi(buffer, AL_SIZE, &bytes);
            heardFrames += bytes / sizeof(int16_t) / file.getChannels();
        }
    }

    void clearQueue()
    {
        alSourceStop(source);
        takeBackHeard();
    }

    SoundFile file;
    bool loop;
    std::array<Buffer, 8> buffers;    // used in turn
    size_t queued = 0, heard = 0;
    std::vector<int16_t> samples;
    int64_t heardFrames = 0;    // up to the first buffer that waits or plays
};

// The sound device with all that plays. Sounds keep it open.
struct Output
{
    Output() : device(alcOpenDevice(nullptr))
    {
        // Without places to send sounds through effects, which the game has none of, it takes megabytes less.
        const ALCint attributes[] = {ALC_MAX_AUXILIARY_SENDS, 0, 0};
        context = device ? alcCreateContext(device, attributes) : nullptr;
        alcMakeContextCurrent(context);
    }
    ~Output()
    {
        voices.clear();
        alcMakeContextCurrent(nullptr);
        if (context)
            alcDestroyContext(context);
        if (device)
            alcCloseDevice(device);
    }
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    ALCdevice* device;
    ALCcontext* context;
    std::vector<std::unique_ptr<Voice>> voices;
};

// Effects are decoded on loading, music piece by piece while it plays.
class OpenAlSound : public BaseSound
{
public:
    explicit OpenAlSound(std::shared_ptr<Output> output) : output(std::move(output)) {}
    ~OpenAlSound() override
    {
        for (const auto& voice : output->voices)
            if (voice->belongsTo(this))
                voice->fadeOut();
    }

    bool load(const std::string& path, bool stream) override
    {
        SoundFile decoder(path);
        if (!decoder.isOpen())
        {
            ofLog(OF_ERROR, "%s: no mono or stereo sound", path);
            return false;
        }

        if (stream)
        {
            music = path;
            return true;
        }
        std::vector<int16_t> samples, piece;
        for (decoder.read(piece, decodingStep); !piece.empty(); decoder.read(piece, decodingStep))
            samples.insert(samples.end(), piece.begin(), piece.end());
        effect = std::make_shared<Buffer>();
        effect->fill(decoder, samples);
        return true;
    }

    bool play(int channel, bool loop, float volume) override
    {
        stop(channel);
        if (!music.empty())
            output->voices.push_back(std::make_unique<Stream>(this, channel, volume, music, loop));
        else if (effect)
            output->voices.push_back(std::make_unique<Effect>(this, channel, volume, effect, loop));
        return !music.empty() || effect;
    }

    void stop(int channel) override
    {
        if (Voice* voice = findVoice(channel))
            voice->fadeOut();
    }

    bool isPlaying(int channel) const override { return findVoice(channel) != nullptr; }

    void setVolume(int channel, float volume) override
    {
        if (Voice* voice = findVoice(channel))
            voice->setVolume(volume);
    }

    int getPosition(int channel) const override
    {
        const Voice* voice = findVoice(channel);
        return voice ? voice->getPosition() : 0;
    }

    void setPosition(int channel, int ms) override
    {
        if (Voice* voice = findVoice(channel))
            voice->setPosition(ms);
    }

private:
    Voice* findVoice(int channel) const
    {
        for (const auto& voice : output->voices)
            if (voice->belongsTo(this, channel))
                return voice.get();
        return nullptr;
    }

    std::shared_ptr<Output> output;
    std::string music;    // the path of the file
    std::shared_ptr<Buffer> effect;
};

class OpenAlSoundFactory : public SoundFactory
{
public:
    explicit OpenAlSoundFactory(std::shared_ptr<Output> output) : output(std::move(output)) {}

    std::unique_ptr<BaseSound> createSound() override { return std::make_unique<OpenAlSound>(output); }
    void update() override
    {
        std::erase_if(output->voices, [](const auto& voice) { return voice->hasEnded(); });
    }
    void pauseAll(bool paused) override
    {
        if (paused)
            alcDevicePauseSOFT(output->device);
        else
            alcDeviceResumeSOFT(output->device);
    }

private:
    std::shared_ptr<Output> output;
};

}

std::unique_ptr<SoundFactory> createOpenAlSoundFactory()
{
    auto output = std::make_shared<Output>();
    return output->context ? std::make_unique<OpenAlSoundFactory>(std::move(output)) : nullptr;
}
