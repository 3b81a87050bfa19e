/*
 * Hands pictures to the loader thread unless the image manager already has them or knows that they
 * are missing.
 */
#include "media/ImageLoaderThread.h"

#include "media/ImageManager.h"

void ImageLoaderThread::queueImage(const std::string& name, int priority)
{
    ImageManager* images = getImageManager();
    // A picture that is there gets reserved by this question and needs no task.
    if (!images->reserve(name))
        queueTask(hurries ? priority + urgent : priority, [images, name] { images->preload(name); });
}

void preloadImage(const std::string& name, int priority)
{
    ImageLoaderThread* loader = getImageLoader();
    if (loader && !name.empty())
        loader->queueImage(name, priority);
}

bool isImageReady(const std::string& name)
{
    const ImageLoaderThread* const loader = getImageLoader();
    ImageManager* const images = getImageManager();
    // True also when nobody would load the picture, so that a caller who asks each frame does not
    // wait forever.
    if (!loader || !loader->screensWait || !images || name.empty() || images->reserve(name))
        return true;
    preloadImage(name);
    return false;
}
