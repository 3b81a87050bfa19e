#include "media/sound/SoundFactory.h"

namespace
{

class SilentSound : public BaseSound
{
public:
    bool load(const std::string&, bool) override { return true; }
    bool play(int, bool, float) override { return false; }
    void stop(int) override {}
    bool isPlaying(int) const override { return false; }
    void setVolume(int, float) override {}
    int getPosition(int) const override { return 0; }
    void setPosition(int, int) override {}
};

class SilentSoundFactory : public SoundFactory
{
public:
    std::unique_ptr<BaseSound> createSound() override { return std::make_unique<SilentSound>(); }
    void update() override {}
    void pauseAll(bool) override {}
};

SoundFactory* factory = nullptr;

}

SoundFactory* SoundFactory::instance()
{
    static SilentSoundFactory silence;
    return factory ? factory : &silence;
}

void SoundFactory::setInstance(SoundFactory* instance)
{
    factory = instance;
}
