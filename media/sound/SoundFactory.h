#pragma once

#include "core/Published.h"

#include <memory>
#include <string>

// A sound that can play on several channels at once; the caller numbers them.
class BaseSound
{
public:
    virtual ~BaseSound() = default;
    virtual bool load(const std::string& path, bool stream) = 0;    // stream: music; any thread
    virtual bool play(int channel, bool loop, float volume) = 0;
    virtual void stop(int channel) = 0;
    virtual bool isPlaying(int channel) const = 0;
    virtual void setVolume(int channel, float volume) = 0;
    virtual int getPosition(int channel) const = 0;    // ms
    virtual void setPosition(int channel, int ms) = 0;
};

class SoundFactory
{
public:
    virtual ~SoundFactory() = default;
    static SoundFactory* instance() { return Published<SoundFactory>::get(); }    // null: the game is silent
    virtual std::unique_ptr<BaseSound> createSound() = 0;
    virtual void update() = 0;    // once a frame: refills streams, frees ended channels
    virtual void pauseAll(bool paused) = 0;

private:
    Published<SoundFactory> published{this};
};

std::unique_ptr<BaseSound> createSound();    // a silent one without a factory
