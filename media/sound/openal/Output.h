#pragma once

#include "media/sound/openal/Buffer.h"
#include "media/sound/openal/Voice.h"

#include <map>
#include <memory>

namespace openal
{

// The sound device with all that plays. Sounds keep it open.
class Output
{
public:
    Output();
    ~Output();
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    bool isOpen() const { return context != nullptr; }
    void keepOpen();    // once a frame: looks for a device as long as there is none
    void pause(bool on);

    std::vector<std::unique_ptr<Voice>> voices;
    std::map<const BaseSound*, std::shared_ptr<const Buffer>> effects;    // those that have been heard

private:
    static constexpr int64_t shortestPause = 1000, longestPause = 30'000;    // ms between two looks for a device

    void use(ALCcontext* opened);
    void close();

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool paused = false;
    int64_t nextTry = 0, tryPause = shortestPause;
};

}
