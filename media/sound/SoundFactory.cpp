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
}

std::unique_ptr<BaseSound> createSound()
{
    SoundFactory* const factory = SoundFactory::instance();
    return factory ? factory->createSound() : std::make_unique<SilentSound>();
}
