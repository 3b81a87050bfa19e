#include "online/promo/FeaturedManager.h"

#include "core/Clock.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "online/promo/OutsidePicture.h"
#include "platform/CommonDownloadManager.h"

#include <algorithm>
#include <string_view>

static constexpr int64_t restAfterClick = 86400;    // seconds

bool isRemoteImage(const std::string& name)
{
    return name.starts_with("http") && name.find("://") != std::string::npos;
}

std::string addScaleSuffix(const std::string& fileName)
{
    const float scale = ScreenMetrics::instance().contentScale;
    const std::size_t dot = fileName.rfind('.');
    if (scale <= 1 || dot == std::string::npos)
        return fileName;
    return fileName.substr(0, dot) + "@" + std::to_string(static_cast<unsigned>(scale)) + "x" + fileName.substr(dot);
}

static std::string getCachePath()
{
    return getSavePath("feature.xml");
}

FeaturedManager::FeaturedManager()
{
    loadKept();
    addToReloadList(this);
}

// Each player has clicked others, and has pictures of his own. One who is new here gets the banners of the one before.
void FeaturedManager::reload()
{
    for (auto& [id, banner] : banners)
        banner.click = 0;
    loadKept();
    downloadImages();
}

void FeaturedManager::loadKept()
{
    Device& files = *Device::instance();
    std::string text;
    if (files.fileExists(getCachePath()) && files.readSaveFile(getCachePath(), text) && !text.empty())
        parseBanners(text, true);
    if (banners.empty() && files.readFile(getDataPath("featured/feature.xml"), text))
        parseBanners(text, true);
}

// The list

void FeaturedManager::receive(const std::string& text)
{
    const std::set<std::string> former = getPictures();
    parseBanners(text, false);
    save();
    forgetPictures(former);
    downloadImages();
}

static bool isEscape(std::string_view text)    // after its "&"
{
    for (const char* name : {"amp;", "lt;", "gt;", "quot;", "apos;"})
        if (text.starts_with(name))
            return true;
    const bool isHex = text.starts_with("#x");
    const std::size_t start = isHex ? 2 : 1;
    const std::size_t end = text.find_first_not_of(isHex ? "0123456789abcdefABCDEF" : "0123456789", start);
    return text.starts_with('#') && end != text.npos && end > start && text[end] == ';';
}

// Addresses come as they are, and XML would lose their "&".
static std::string protectAddresses(std::string_view text)
{
    std::string safe;
    for (std::size_t i = 0; i < text.size(); ++i)
    {
        safe += text[i];
        if (text[i] == '&' && !isEscape(text.substr(i + 1)))
            safe += "amp;";
    }
    return safe;
}

// Below "Banners" or "result", or without a root
static const TiXmlNode* findBannerList(const TiXmlDocument& document)
{
    for (const char* root : {"Banners", "result"})
        if (const TiXmlElement* const list = document.FirstChildElement(root);
            list && list->FirstChildElement("banner"))
            return list;
    return &document;
}

void FeaturedManager::parseBanners(const std::string& text, bool fromCache)
{
    TiXmlDocument document;
    if (!text.empty())
        parseXmlDocument(document, protectAddresses(text), "banners");
    order.clear();
    cursor = 0;
    const std::vector<const TiXmlElement*> entries = getXmlChildren(findBannerList(document), "banner");
    if (entries.empty())
        banners.clear();
    for (auto* entry : entries)
    {
        const std::string id = getXmlAttribute(entry, "id");
        if (id.empty())
            continue;
        FeaturedBanner& banner = banners[id];    // keeps its clicks
        banner.id = id;
        banner.url = getXmlAttribute(entry, "url");
        banner.target = getXmlAttribute(entry, "target");
        banner.image = getXmlAttribute(entry, "image");
        banner.reward = getXmlAttributeInt(entry, "reward", 0);
        banner.priority = getXmlAttributeInt(entry, "priority", 10000);
        if (fromCache)
            banner.click = stringToUInt(getXmlAttribute(entry, "click", "0"));
        order.push_back(id);
    }
    std::ranges::stable_sort(order, {}, [this](const std::string& id) { return banners[id].priority; });
}

void FeaturedManager::save()
{
    std::string text;
    for (const std::string& id : order)
    {
        const FeaturedBanner& banner = banners.at(id);
        TiXmlElement element("banner");
        element.SetAttribute("url", banner.url);
        element.SetAttribute("image", banner.image);
        element.SetAttribute("id", banner.id);
        element.SetAttribute("target", banner.target);
        element.SetAttribute("reward", banner.reward);
        element.SetAttribute("click", std::to_string(banner.click));
        text << element;
        text += "\n";
    }
    Device::instance()->writeSaveFile(getCachePath(), text);
}

// Pictures

std::set<std::string> FeaturedManager::getPictures() const
{
    std::set<std::string> pictures;
    for (const std::string& id : order)
        pictures.insert(banners.at(id).image);
    return pictures;
}

void FeaturedManager::downloadImages()
{
    downloads.clear();
    for (const std::string& id : order)
        if (const std::string& image = banners.at(id).image;
            downloads.size() < mostOutsidePictures && isRemoteImage(image) && !cachePathForUrl(image).empty())
            downloads[addScaleSuffix(image)] = image;
    for (const auto& [url, unscaled] : downloads)
        ofxHttpUtils::instance().addUrl(url, this);
}

void FeaturedManager::onSuccess(const ofxHttpResponse& response)
{
    const auto found = downloads.find(response.url);
    if (found == downloads.end())
        return;
    const std::string image = found->second;
    if (response.status == 200 && isPicture(response.body))
    {
        downloads.erase(found);
        keepDownload(cachePathForUrl(response.url), response.body);
        for (auto& [id, banner] : banners)
            banner.broken = banner.broken && banner.image != image;
    }
    else if (response.status >= 400 && response.status < 500 && image != response.url)
    {
        downloads.erase(found);
        downloads[image] = image;
        ofxHttpUtils::instance().addUrl(image, this);
    }
}

// Taking turns

FeaturedBanner FeaturedManager::nextBanner()
{
    const int64_t now = currentTime();
    for (std::size_t tried = 0; tried < order.size(); ++tried)
    {
        const FeaturedBanner& banner = banners[order[cursor % order.size()]];
        cursor = cursor % order.size() + 1;
        const int64_t sinceClick = now - banner.click;    // below 0 when the clock was set back, which does no harm
        if (banner.broken || (sinceClick >= 0 && sinceClick <= restAfterClick))
            continue;
        FeaturedBanner next = banner;
        next.image =
            isRemoteImage(banner.image) ? addScaleSuffix(cachePathForUrl(banner.image)) : getImagePath(banner.image, 0);
        return next;
    }
    return {};
}

void FeaturedManager::onBannerClick(const std::string& id)
{
    if (order.empty())
        return;
    const auto banner = banners.find(id.empty() ? order[(cursor + order.size() - 1) % order.size()] : id);
    if (banner == banners.end())
        return;    // no longer on the list
    banner->second.click = static_cast<uint32_t>(currentTime());
    save();
}

void FeaturedManager::markBroken(const std::string& id)
{
    if (const auto banner = banners.find(id); banner != banners.end())
        banner->second.broken = true;
}
