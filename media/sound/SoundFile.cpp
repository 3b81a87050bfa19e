#include "media/sound/SoundFile.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <sndfile.h>

namespace
{

// What the decoder reads from.
using Memory = SoundFile::Memory;

sf_count_t getSize(void* data)
{
    return static_cast<Memory*>(data)->bytes->size();
}

sf_count_t moveTo(sf_count_t offset, int from, void* data)
{
    auto& memory = *static_cast<Memory*>(data);
    const sf_count_t size = memory.bytes->size();
    const sf_count_t base = from == SEEK_CUR ? memory.position : from == SEEK_END ? size : 0;
    return memory.position = std::clamp<sf_count_t>(base + offset, 0, size);
}

sf_count_t readBytes(void* target, sf_count_t count, void* data)
{
    auto& memory = *static_cast<Memory*>(data);
    count = std::min<sf_count_t>(count, memory.bytes->size() - memory.position);
    std::memcpy(target, memory.bytes->data() + memory.position, count);
    memory.position += count;
    return count;
}

sf_count_t writeBytes(const void*, sf_count_t, void*)
{
    return 0;
}

sf_count_t tellPosition(void* data)
{
    return static_cast<Memory*>(data)->position;
}

}

SoundFile::SoundFile(std::shared_ptr<const std::string> bytes) : memory{std::move(bytes)}
{
    SF_VIRTUAL_IO reader = {getSize, moveTo, readBytes, writeBytes, tellPosition};
    SF_INFO info = {};
    file = sf_open_virtual(&reader, SFM_READ, &info, &memory);
    if (file && (info.channels > 2 || info.frames <= 0))
    {
        sf_close(file);
        file = nullptr;
    }
    channels = info.channels;
    rate = info.samplerate;
    length = info.frames;
}

SoundFile::~SoundFile()
{
    if (file)
        sf_close(file);
}

void SoundFile::read(std::vector<int16_t>& samples, int64_t frames)
{
    decoded.resize(frames * channels);
    decoded.resize(sf_readf_float(file, decoded.data(), frames) * channels);

    // The library's own conversion lets loud places overflow.
    samples.resize(decoded.size());
    std::ranges::transform(decoded, samples.begin(),
                           [](float sample) { return std::lrint(std::clamp(sample, -1.0f, 1.0f) * 32767); });
}

void SoundFile::seek(int64_t frame)
{
    sf_seek(file, std::clamp<int64_t>(frame, 0, length), SEEK_SET);
}
