#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct sf_private_tag;

// Decodes a sound that lies in memory: WAV, OGG, FLAC or MP3.
class SoundFile
{
public:
    explicit SoundFile(std::shared_ptr<const std::string> bytes);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;
    SoundFile& operator=(const SoundFile&) = delete;

    bool isOpen() const { return file != nullptr; }    // false: nothing in mono or stereo
    int getChannels() const { return channels; }
    int getRate() const { return rate; }            // frames a second
    int64_t getLength() const { return length; }    // in frames

    // The next samples, at most so many frames; fewer or none at the end.
    void read(std::vector<int16_t>& samples, int64_t frames);
    void seek(int64_t frame);

    struct Memory
    {
        std::shared_ptr<const std::string> bytes;
        int64_t position = 0;
    };

private:
    Memory memory;
    sf_private_tag* file = nullptr;
    int channels = 0, rate = 0;
    int64_t length = 0;
    std::vector<float> decoded;
};
