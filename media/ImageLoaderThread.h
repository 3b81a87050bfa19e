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

    bool screensWait = false;    // for their pictures before they show, as boxes do; else they decode what is missing
    bool hurries = false;        // what is queued now comes before all else
    bool isHurryOver() const { return isIdle(urgent); }
    static constexpr int urgent = 1000;    // above the priorities in layout files

private:
    Published<ImageLoaderThread> published{this};
};

void preloadImage(const std::string& name, int priority = 0);    // by the application's loader; nothing for ""
bool isImageReady(const std::string& name);    // for those who ask again in the next frame: it loads meanwhile

inline ImageLoaderThread* getImageLoader()
{
    return Published<ImageLoaderThread>::get();
}
