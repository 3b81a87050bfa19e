/*
 * Reads a list of video advertisements and keeps two maps, from advertisement to files and from
 * element to advertisement. loadConfig fills the first, registers the screens and subscribes to
 * the events; assignElements rebuilds the second from a setting, then and after each update of the
 * configuration. Paths are stored relative to the data folder and completed when a video is
 * played.
 */
#include "shop/VideoAdManager.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "ui/LayoutManager.h"

static const char* const elementsKey = "video_ad_show_elements";

void VideoAdManager::loadConfig(const std::string& path)
{
    // Without video ads nothing is subscribed and both maps stay empty, so findFiles returns null.
    if (!Device::instance()->hasVideoAds())
        return;

    std::string text;
    Device::instance()->readFile(getAspectPath(path), text);
    const JsonDocument list(text);
    for (const JsonNodeRef ad : list.root().children())
    {
        std::vector<std::string> files;
        for (const JsonNodeRef file : ad.child("files").children())
            files.push_back(resolveRelativePath(path, file.asString()));
        // An advertisement without files gets neither a screen nor an entry.
        if (files.empty())
            continue;

        const std::string screen = ad.child("layout").asString();
        if (!screen.empty())
            getLayoutManager()->addLayout("Layout", "videoad_" + toLower(ad.name()) + "_layout",
                                          resolveRelativePath(path, screen));
        ads[ad.name()] = std::move(files);
    }

    config().setDefaultBool("video_ad_enabled", false);
    config().setDefaultInt("video_ad_last_show", 0);
    config().setDefaultInt("video_ad_show_interval", 3600);
    config().setDefaultString(elementsKey, "");
    // Comes after the defaults, because it reads one of them, and after the loop, because it
    // accepts only names found in ads.
    assignElements();
    for (const char* event : {"play_video_ad", "event_config_file_update"})
        EventDispatcher::instance().subscribe(event, this);
}

void VideoAdManager::assignElements()
{
    adsOfElements.clear();
    const JsonDocument setting(config().getString(elementsKey));
    for (const JsonNodeRef ad : setting.root().children())
    {
        for (const JsonNodeRef element : ad.children())
        {
            // This check keeps ads.at in findFiles from throwing. An element listed twice belongs
            // to the last advertisement that names it.
            if (ads.contains(ad.name()) && !element.asString().empty())
                adsOfElements[element.asString()] = ad.name();
        }
    }
}

const std::vector<std::string>* VideoAdManager::findFiles(const std::string& element) const
{
    const auto ad = adsOfElements.find(element);
    return ad == adsOfElements.end() ? nullptr : &ads.at(ad->second);
}

bool VideoAdManager::onEvent(const Event& event)
{
    if (event.name == "event_config_file_update")
        assignElements();
    else if (const auto* files = event.data.as<std::vector<std::string>>(); files && !files->empty())
        Device::instance()->playVideo(getDataPath(files->front()), nullptr, true);
    return false;
}
