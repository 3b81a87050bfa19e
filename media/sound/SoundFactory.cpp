#include "media/sound/SoundFactory.h"

#include "core/Log.h"
#include "media/sound/OpenAlSound.h"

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

std::unique_ptr<SoundFactory> createSoundFactory()
{
    if (auto openAl = createOpenAlSoundFactory())
        return openAl;
    ofLog(OF_WARNING, "No sound device: the game plays silently");
    return std::make_unique<SilentSoundFactory>();
}
