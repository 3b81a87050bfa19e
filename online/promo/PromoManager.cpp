#include "online/promo/PromoManager.h"

#include "core/Application.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Services.h"
#include "core/Strings.h"
#include "core/Url.h"
#include "framework/ScreenMetrics.h"
#include "online/server/Networking.h"
#include "online/server/StatisticsManager.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <utility>

namespace
{
const std::string resourceFolder = "promo_resources";
constexpr std::size_t mostPromosAndFiles = 1000;

// A server names files, but never places on the player's disk.
bool isPlainName(const std::string& name)
{
    return !name.empty() && !name.starts_with('.') && name.find("..") == std::string::npos &&
           name.find_first_of("/\\") == std::string::npos;
}

// Deletes what isn't wanted, and the folders that this leaves empty. Whether the folder is empty now.
bool pruneFolder(const std::string& folder, const std::vector<std::string>& wanted)
{
    Device& device = *Device::instance();
    std::vector<FileEntry> entries;
    device.listFiles(folder, entries);
    bool isEmpty = true;
    for (const FileEntry& entry : entries)
    {
        const std::string path = folder + "/" + entry.name;
        if (entry.isFolder)
            isEmpty = pruneFolder(path, wanted) && isEmpty;
        else if (std::ranges::find(wanted, path) == wanted.end())
            device.deleteFile(path);
        else
            isEmpty = false;
    }
    if (isEmpty)
        device.removeDirectory(folder);
    return isEmpty;
}
}

std::string PromoFile::getFullPath() const
{
    return getSavePath(localPath);
}

bool PromoFile::isPresent() const
{
    return Device::instance()->fileExists(getFullPath());
}

const PromoFile* Promo::findFile(const std::string& url) const
{
    const auto found = std::ranges::find(files, url, &PromoFile::getUrl);
    return found == files.end() ? nullptr : &*found;
}

void Promo::parseFiles()
{
    const JsonDocument document(text);
    const JsonNodeRef content = document.child("content");
    if (!content.isArray())
        return;
    for (const JsonNodeRef entry : content.children())
    {
        PromoFile file;
        file.version = static_cast<int>(entry.child("version").asInt());
        file.path = entry.child("path").asString();
        file.filename = entry.child("filename").asString();
        file.localPath =
            resourceFolder + "/" + std::to_string(id) + "/" + std::to_string(file.version) + "/" + file.filename;
        if (entry.child("type").asString() == "file" && !file.path.empty() && isPlainName(file.filename))
            files.push_back(std::move(file));
    }
}

PromoManager::PromoManager() : requestUrl(buildRequestUrl())
{
    addToReloadList(this);
    start();
}

PromoManager::~PromoManager()
{
    operators.clear();
}

std::string PromoManager::buildRequestUrl()
{
    const Device& device = *Device::instance();
    Localization* const texts = Localization::instance();
    return getService("promotion_address") + "?cmd=get_promo&" + Networking::buildCommonQuery() +
           "&locale=" + (texts ? texts->resolveLanguage(texts->getCurrentLanguage()) : "EN") +
           "&region=" + urlEncode(device.getRegion()) +
           "&screen_scale_factor=" + ofToStringPrecision(ScreenMetrics::instance().contentScale, 7) +
           "&screen_resolution=" + device.getDeviceResolution();
}

// Content

static std::string getSavedPath()
{
    return getSaveFolder() + "/promo_manager_settings.json";
}

std::string PromoManager::readSaved() const
{
    std::string text;
    return Device::instance()->readSaveFile(getSavedPath(), text) ? text : "";
}

void PromoManager::start()
{
    if (holds == 0)
        applyContent(readSaved(), false);
    ofxHttpUtils::instance().addUrl(requestUrl, this);
}

void PromoManager::onSuccess(const ofxHttpResponse& response)
{
    if (response.url == requestUrl && response.status == 200)
        applyContent(response.body, true);
}

void PromoManager::applyContent(const std::string& text, bool fromServer)
{
    if (holds > 0)
    {
        pendingText = text;
        return;
    }
    pendingText.reset();
    const std::string& content = text.empty() && fromServer ? readSaved() : text;
    if (!parsePromos(content))
        return;    // no list, but an error page: the last one counts

    if (!text.empty() && text != readSaved())
        Device::instance()->writeSaveFile(getSavedPath(), text);
    downloadResources();
    refreshOperators();
}

bool PromoManager::parsePromos(const std::string& text)
{
    const JsonDocument document(text);
    const JsonNodeRef list = document.child("promo");
    if (!list.isArray())
        return false;

    std::vector<std::unique_ptr<Promo>> told;
    std::size_t size = 0;
    for (const JsonNodeRef entry : list.children())
    {
        auto promo = std::make_unique<Promo>();
        promo->id = static_cast<int>(entry.child("id").asInt());
        promo->type = entry.child("promo_type").asStringOr("unknown");
        promo->text = entry.write("");
        promo->parseFiles();
        size += 1 + promo->files.size();
        told.push_back(std::move(promo));
    }
    if (size > mostPromosAndFiles)
    {
        ofLog(OF_WARNING, "%d promotions and files are more than anybody could see, so the former ones stay", size);
        return false;
    }
    promos = std::move(told);
    return true;
}

void PromoManager::downloadResources()
{
    CommonDownloadManager* const downloads = getDownloads();
    if (!downloads)
        return;
    std::vector<std::string> wanted;
    for (const auto& promo : promos)
        for (const PromoFile& file : promo->files)
        {
            wanted.push_back(file.getFullPath());
            if (!file.isPresent())
                downloads->download(file.getUrl(), file.localPath, this);
        }
    pruneResources(wanted);
}

void PromoManager::pruneResources(const std::vector<std::string>& wanted) const
{
    pruneFolder(getSavePath(resourceFolder), wanted);
}

void PromoManager::releaseContent()
{
    holds = std::max(holds - 1, 0);
    if (holds == 0 && pendingText)
        applyContent(std::string(*pendingText), false);
}

std::vector<const Promo*> PromoManager::getPromos(const std::string& type) const
{
    std::vector<const Promo*> found;
    for (const auto& promo : promos)
        if (type.empty() || promo->type == type)
            found.push_back(promo.get());
    return found;
}

void PromoManager::refreshOperators()
{
    for (const auto& each : operators)
        each->refresh();
}

void PromoManager::reportEvent(const std::string& name, const std::string& url, const PromoLink* link) const
{
    std::string value = url.empty() ? "" : "link=" + urlEncode(url);
    if (link)
        value += "&promo_target_platform=" + link->platform + "&promo_target_store=" + link->store +
                 "&promo_target_gameType=" + link->gameType + "&promo_target_gameID=" + link->gameId;
    if (StatisticsManager* const statistics = getStatistics())
        statistics->addEvent(name, value);
}
