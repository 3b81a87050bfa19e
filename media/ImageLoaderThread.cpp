#include "media/ImageLoaderThread.h"

#include "media/ImageManager.h"

void ImageLoaderThread::queueImage(const std::string& name, int priority)
{
    ImageManager* images = getImageManager();
    queueTask(priority, [images, name] { images->preload(name); });
}

void preloadImage(const std::string& name, int priority)
{
    ImageLoaderThread* loader = getImageLoader();
    if (loader && !name.empty())
        loader->queueImage(name, priority);
}
