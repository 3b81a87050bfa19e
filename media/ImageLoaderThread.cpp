#include "media/ImageLoaderThread.h"

#include "core/Application.h"
#include "media/ImageManager.h"

void ImageLoaderThread::queueImage(const std::string& name, int priority)
{
    ImageManager* images = Application::instance()->getImageManager();
    queueTask(priority, [images, name] { images->preload(name); });
}

void preloadImage(const std::string& name, int priority)
{
    ImageLoaderThread* loader = Application::instance()->getImageLoader();
    if (loader && !name.empty())
        loader->queueImage(name, priority);
}
