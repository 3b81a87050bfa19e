#pragma once

#include "media/sound/SoundFactory.h"

#include <map>
#include <set>
#include <string>

// Sounds for tests: nothing is heard, but it is known what plays and how loud.
class FakeSoundFactory : public SoundFactory
{
public:
    std::map<std::string, float> playing;    // volume by file
    std::set<std::string> broken;            // files that do not load
    bool hasDevice = true;

    std::unique_ptr<BaseSound> createSound() override { return std::make_unique<Sound>(*this); }
    void update() override {}
    void pauseAll(bool) override {}

private:
    struct Sound : BaseSound
    {
        explicit Sound(FakeSoundFactory& factory) : factory(factory) {}
        ~Sound() override
        {
            if (instance() == &factory)    // else one that was still on its way when the test ended
                factory.playing.erase(path);
        }
        bool load(const std::string& file, bool) override
        {
            path = file;
            return !factory.broken.contains(file);
        }
        bool play(int, bool, float volume) override
        {
            if (factory.hasDevice)
                factory.playing[path] = volume;
            return factory.hasDevice;
        }
        void stop(int) override { factory.playing.erase(path); }
        bool isPlaying(int) const override { return factory.playing.contains(path); }
        void setVolume(int, float volume) override { factory.playing[path] = volume; }
        int getPosition(int) const override { return position; }
        void setPosition(int, int ms) override { position = ms; }

        FakeSoundFactory& factory;
        std::string path;
        int position = 0;
    };
};
