#pragma once

#include "media/LoaderThread.h"

#include <string>

// Decodes pictures beside the game, so that a screen finds them ready when it opens.
class ImageLoaderThread : public LoaderThread
{
public:
    ~ImageLoaderThread() override { stopThread(); }
    void queueImage(const std::string& name, int priority = 0);    // returns at once; higher first, then in order
};

void preloadImage(const std::string& name, int priority = 0);    // by the application's loader; nothing for ""

ImageLoaderThread* getImageLoader();    // the game's; null until it is made
