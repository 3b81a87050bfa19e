/*
 * Opens a mono or stereo file and decodes it in pieces to 16-bit samples by way of floats.
 * Anything else leaves the file null, which isOpen reports.
 */
#include "media/sound/SoundFile.h"

#include <algorithm>
#include <cmath>
#include <sndfile.h>

SoundFile::SoundFile(const std::string& path)
{
    SF_INFO info = {};
    file = sf_open(path.c_str(), SFM_READ, &info);
    if (file && (info.channels > 2 || info.frames <= 0))
    {
        sf_close(file);
        file = nullptr;
    }
    if (!file)
        return;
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
    // Room for the full request first, then cut to what was read: with 100 stereo frames left,
    // 16384 floats shrink to 200.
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
