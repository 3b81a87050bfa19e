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
#include <cstdlib>
#include <dlfcn.h>
#include <map>
#include <vector>

// clang-format off
#define OPENAL_FUNCTIONS(X) \
    X(alBufferData) X(alDeleteBuffers) X(alDeleteSources) X(alGenBuffers) X(alGenSources) X(alGetBufferi) \
    X(alGetSourcef) X(alGetSourcei) X(alSourcePlay) X(alSourceQueueBuffers) X(alSourceStop) \
    X(alSourceUnqueueBuffers) X(alSourcef) X(alSourcei) X(alcCloseDevice) X(alcCreateContext) \
    X(alcDestroyContext) X(alcDevicePauseSOFT) X(alcDeviceResumeSOFT) X(alcGetContextsDevice) \
    X(alcGetCurrentContext) X(alcGetIntegerv) X(alcGetString) X(alcMakeContextCurrent) X(alcOpenDevice)
// clang-format on

namespace
{

constexpr int decodingStep = 8192;                                // frames, a fifth of a second
constexpr int64_t shortestPause = 1000, longestPause = 30'000;    // ms between two looks for a sound device

#define DECLARE(name) decltype(&::name) name = nullptr;
OPENAL_FUNCTIONS(DECLARE)

// Where there is no sound card, the libraries would say so in a dozen lines at each look for one. Before main() starts,
// no thread reads the environment.
const bool isOpenAlQuiet = setenv("ALSOFT_LOGLEVEL", "0", false) == 0;

void ignoreAlsa(const char*, int, const char*, int, const char*, ...) {}

void silenceAlsa()
{
    static void* const library = dlopen("libasound.so.2", RTLD_NOW);
    if (void* const listen = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr)
        reinterpret_cast<int (*)(decltype(&ignoreAlsa))>(listen)(ignoreAlsa);
}

// OpenAL looks for sound servers once, when it is loaded. The game may start before them, so it loads it anew until
// there is one.
bool loadOpenAl()
{
    static void* library = nullptr;
    if (library)
        dlclose(library);
    silenceAlsa();
    library = dlopen("libopenal.so.1", RTLD_NOW);
    if (!library)
        return false;
#define FIND(name) name = reinterpret_cast<decltype(name)>(dlsym(library, #name));
    OPENAL_FUNCTIONS(FIND)
    return true;
}

// A sound server that ends or starts anew leaves us with a device that plays nothing any more.
bool isDeviceThere()
{
    ALCint connected = 0;
    alcGetIntegerv(alcGetContextsDevice(alcGetCurrentContext()), ALC_CONNECTED, 1, &connected);
    return connected;
}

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

    float getVolume() const
    {
        ALfloat volume = 0;
        alGetSourcef(source, AL_GAIN, &volume);
        return volume;
    }

    ALuint source = 0;
    const BaseSound* owner;
    int channel;

private:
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

// What is needed to play on after the device has gone.
struct Music
{
    const BaseSound* owner;
    int channel;
    float volume;
    std::string path;
    bool loop;
    int position = 0;    // ms
};

// Decodes ahead of what is heard, a little in each frame of the game.
class Stream : public Voice
{
public:
    explicit Stream(const Music& music)
        : Voice(music.owner, music.channel, music.volume), path(music.path), file(music.path), loop(music.loop)
    {
        setPosition(music.position);
    }
    ~Stream() override { clearQueue(); }

    int getPosition() const override
    {
        const int64_t frame = heardFrames + get(AL_SAMPLE_OFFSET);
        return std::lround((loop ? frame % file.getLength() : frame) * 1000.0 / file.getRate());
    }

    void setPosition(int ms) override
    {
        clearQueue();
        heardFrames = int64_t(ms) * file.getRate() / 1000;
        file.seek(heardFrames);
        update();
    }

    Music getMusic() const { return {owner, channel, getVolume(), path, loop, getPosition()}; }

private:
    bool update() override
    {
        if (!isDeviceThere())
            return true;    // it goes on with the next one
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
        buffer.fill(file.getChannels(), file.getRate(), samples);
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

    std::string path;
    SoundFile file;
    bool loop;
    std::array<Buffer, 8> buffers;    // used in turn
    size_t queued = 0, heard = 0;
    std::vector<int16_t> samples;
    int64_t heardFrames = 0;    // up to the first buffer that waits or plays
};

// The sound device with all that plays. Sounds keep it open.
class Output
{
public:
    Output()
    {
        keepOpen();
        if (!isOpen())
            ofLog(OF_WARNING, "No sound device: the game plays silently until there is one");
    }
    ~Output() { close(); }
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    bool isOpen() const { return context != nullptr; }

    void pause(bool on)
    {
        paused = on;
        if (!isOpen())
            return;
        if (paused)
            alcDevicePauseSOFT(device);
        else
            alcDeviceResumeSOFT(device);
    }

    // When the sound server starts, or starts anew, music goes on where it was. Effects are over by then.
    void keepOpen()
    {
        if ((isOpen() && isDeviceThere()) || ofGetSystemTime() < nextTry)
            return;
        nextTry = ofGetSystemTime() + tryPause;
        tryPause = std::min(2 * tryPause, longestPause);
        ALCcontext* const next = isOpen() || loadOpenAl() ? openDevice() : nullptr;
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

    std::vector<std::unique_ptr<Voice>> voices;
    std::map<const BaseSound*, std::shared_ptr<const Buffer>> effects;    // those that have been heard

private:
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

    void use(ALCcontext* opened)
    {
        context = opened;
        device = alcGetContextsDevice(context);
        alcMakeContextCurrent(context);
    }

    void close()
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

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool paused = false;
    int64_t nextTry = 0, tryPause = shortestPause;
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
        output->effects.erase(this);
    }

    bool load(const std::string& file, bool stream) override
    {
        SoundFile decoder(file);
        if (!decoder.isOpen())
        {
            ofLog(OF_ERROR, "%s: no mono or stereo sound", file);
            return false;
        }
        path = file;
        isMusic = stream;
        if (!isMusic)
            decode(decoder);
        return true;
    }

    bool play(int channel, bool loop, float volume) override
    {
        stop(channel);
        if (path.empty() || !output->isOpen())
            return false;
        if (isMusic)
            output->voices.push_back(std::make_unique<Stream>(Music{this, channel, volume, path, loop}));
        else
            output->voices.push_back(std::make_unique<Effect>(this, channel, volume, getBuffer(), loop));
        return true;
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

    void decode(SoundFile& decoder)
    {
        std::vector<int16_t> piece;
        for (decoder.read(piece, decodingStep); !piece.empty(); decoder.read(piece, decodingStep))
            samples.insert(samples.end(), piece.begin(), piece.end());
        channels = decoder.getChannels();
        rate = decoder.getRate();
    }

    // The device takes the samples over. Another one gets them from the file.
    std::shared_ptr<const Buffer> getBuffer()
    {
        std::shared_ptr<const Buffer>& known = output->effects[this];
        if (!known)
        {
            if (samples.empty())
            {
                SoundFile decoder(path);
                decode(decoder);
            }
            const auto buffer = std::make_shared<Buffer>();
            buffer->fill(channels, rate, samples);
            samples = std::vector<int16_t>();    // {} would only empty it
            known = buffer;
        }
        return known;
    }

    std::shared_ptr<Output> output;
    std::string path;    // of the file; empty until it is loaded
    bool isMusic = false;
    std::vector<int16_t> samples;    // of an effect that was not heard yet
    int channels = 1, rate = 1;
};

class OpenAlSoundFactory : public SoundFactory
{
public:
    explicit OpenAlSoundFactory(std::shared_ptr<Output> output) : output(std::move(output)) {}

    std::unique_ptr<BaseSound> createSound() override { return std::make_unique<OpenAlSound>(output); }
    void update() override
    {
        output->keepOpen();
        std::erase_if(output->voices, [](const auto& voice) { return voice->hasEnded(); });
    }
    void pauseAll(bool paused) override { output->pause(paused); }

private:
    std::shared_ptr<Output> output;
};

}

std::unique_ptr<SoundFactory> createOpenAlSoundFactory()
{
    return std::make_unique<OpenAlSoundFactory>(std::make_shared<Output>());
}
