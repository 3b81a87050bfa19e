#pragma once

#include "core/Published.h"
#include "media/LoaderThread.h"

#include <string>

// Decodes pictures beside the game, so that a screen finds them ready when it opens.
class ImageLoaderThread : public LoaderThread
{
public:
    ~ImageLoaderThread() override { stopThread(); }
    void queueImage(const std::string& name, int priority = 0);    // returns at once; higher first, then in order

private:
    Published<ImageLoaderThread> published{this};
};

void preloadImage(const std::string& name, int priority = 0);    // by the application's loader; nothing for ""

inline ImageLoaderThread* getImageLoader()
{
    return Published<ImageLoaderThread>::get();
}
