#pragma once

#include "media/LoaderThread.h"

#include <functional>
#include <memory>
#include <string>

class BaseSound;

// Reads and decodes sounds beside the game.
class SoundLoader : public LoaderThread
{
public:
    ~SoundLoader() override { stopThread(); }

    // `loaded` hears on the main thread whether it worked.
    void queueSound(std::shared_ptr<BaseSound> sound, const std::string& path, bool stream,
                    std::function<void(bool)> loaded);
};
