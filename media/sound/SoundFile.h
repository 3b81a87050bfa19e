#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct sf_private_tag;

// Decodes a sound file piece by piece: WAV, OGG, FLAC or MP3.
class SoundFile
{
public:
    explicit SoundFile(const std::string& path);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    bool isOpen() const { return file != nullptr; }    // false: nothing in mono or stereo
    int getChannels() const { return channels; }
    int getRate() const { return rate; }            // frames a second
    int64_t getLength() const { return length; }    // in frames

    // The next samples, at most so many frames, usually a fifth of a second; fewer or none at the end.
    void read(std::vector<int16_t>& samples, int64_t frames = 8192);
    void seek(int64_t frame);

private:
    sf_private_tag* file = nullptr;
    int channels = 1, rate = 1;
    int64_t length = 1;
    std::vector<float> decoded;
};
