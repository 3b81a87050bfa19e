#include "online/promo/OutsidePicture.h"

#include "core/Device.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "media/ImageManager.h"
#include "online/promo/FeaturedManager.h"
#include "online/promo/UniverseManager.h"
#include "ui/widgets/JImage.h"

#include <algorithm>
#include <array>
#include <utility>

bool OutsidePicture::show(JImage& place, const std::string& newPath)
{
    clear(place);
    ImageManager* const images = getImageManager();
    if (!images || newPath.empty() || !Device::instance()->fileExists(newPath))
        return false;
    ScalingImage* const image = images->getImage(newPath, {.exactPath = true});
    if (!image)
        return false;

    path = newPath;
    place.setImage(image);
    return true;
}

void OutsidePicture::clear(JImage& place)
{
    if (!path.empty())
        place.showOwnImage();
    release();
}

void OutsidePicture::release()
{
    ImageManager* const images = getImageManager();
    if (const std::string held = std::exchange(path, ""); !held.empty() && images)
        images->releaseImage(held, true);
}

std::string cachePathForUrl(const std::string& url)
{
    const std::string address = url.substr(0, url.find_first_of("?#"));
    const std::string name = address.substr(address.rfind('/') + 1);
    constexpr std::array endings = {".png", ".jpg", ".jpeg"};
    const bool isNamed = std::ranges::any_of(endings, [&](const char* end) { return toLower(name).ends_with(end); });
    if (!isNamed || name.starts_with('.') || name.find('\\') != std::string::npos)
        return "";
    return getSavePath(name);
}

static std::set<std::string> getCachePaths(const std::set<std::string>& urls)
{
    std::set<std::string> paths;
    for (const std::string& url : urls)
        if (isRemoteImage(url))
            paths.insert({cachePathForUrl(url), cachePathForUrl(addScaleSuffix(url))});
    paths.erase("");
    return paths;
}

void forgetPictures(const std::set<std::string>& urls)
{
    std::set<std::string> shown;
    if (const FeaturedManager* const banners = getFeatured())
        shown.merge(banners->getPictures());
    if (const UniverseManager* const games = getUniverse())
        shown.merge(games->getPictures());
    const std::set<std::string> kept = getCachePaths(shown);
    for (const std::string& path : getCachePaths(urls))
        if (!kept.contains(path))
            Device::instance()->deleteFile(path);
}
