/*
 * Plays long sounds through a ring of eight buffers. Each update takes back the buffers already
 * heard, refills some from the file and restarts the source if it ran dry. heardFrames plus the
 * source's offset gives the position.
 */
#include "media/sound/openal/Stream.h"

#include <cmath>

namespace openal
{

Stream::Stream(const Music& music)
    : Voice(music.owner, music.channel, music.volume), file(music.file), loop(music.loop)
{
    setPosition(music.position);
}

Stream::~Stream()
{
    clearQueue();
}

int Stream::getPosition() const
{
    const int64_t frame = heardFrames + get(AL_SAMPLE_OFFSET);
    // heardFrames runs on across loops: frame 103304 of a file with 100000 is 3304, or 75 ms at
    // 44100 a second.
    return std::lround((loop ? frame % file->getLength() : frame) * 1000.0 / file->getRate());
}

void Stream::setPosition(int ms)
{
    // Comes first, since it adds the dropped buffers to heardFrames, which is then set anew.
    clearQueue();
    heardFrames = int64_t(ms) * file->getRate() / 1000;
    file->seek(heardFrames);
}

Music Stream::getMusic() const
{
    return {owner, channel, getVolume(), file, loop, getPosition()};
}

bool Stream::update()
{
    if (!isDeviceThere())
        return true;    // it goes on with the next one
    takeBackHeard();
    // Two pieces at most, so filling all eight buffers takes at least four calls.
    for (int piece = 0; piece < 2 && queued - heard < buffers.size() && decodePiece(); ++piece)
        ;
    if (get(AL_BUFFERS_QUEUED) == 0)
        return false;
    if (get(AL_SOURCE_STATE) != AL_PLAYING)
        alSourcePlay(source);    // at the start, or when a long frame let it run dry
    return true;
}

bool Stream::decodePiece()
{
    file->read(samples);
    if (samples.empty() && loop)
    {
        file->seek(0);
        file->read(samples);
    }
    if (samples.empty())
        return false;

    Buffer& buffer = buffers[queued++ % buffers.size()];
    buffer.fill(file->getChannels(), file->getRate(), samples);
    alSourceQueueBuffers(source, 1, &buffer.id);
    return true;
}

void Stream::takeBackHeard()
{
    for (ALint processed = get(AL_BUFFERS_PROCESSED); processed > 0; --processed, ++heard)
    {
        ALuint buffer;
        ALint bytes;
        alSourceUnqueueBuffers(source, 1, &buffer);
        alGetBufferi(buffer, AL_SIZE, &bytes);
        heardFrames += bytes / sizeof(int16_t) / file->getChannels();
    }
}

void Stream::clearQueue()
{
    alSourceStop(source);
    takeBackHeard();
}

}
