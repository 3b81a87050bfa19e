/*
 * Fetches files over HTTP into the save folder and tells delegates how it went. download queues an
 * item and starts the request; onSuccess and onFailure both lead to finish, which matches the
 * response to an item by URL, writes the file and calls the delegate. A file counts as finished
 * only when the answer passed the checks and was written. Delegates are plain pointers, so a dying
 * one clears itself from the queued items.
 */
#include "platform/CommonDownloadManager.h"

#include "core/Device.h"
#include "core/Log.h"
#include "core/Paths.h"
#include "core/Strings.h"
#include "framework/PictureFile.h"
#include "platform/http/HttpAddress.h"
#include "platform/http/ofxHttpUtils.h"

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <system_error>

namespace fs = std::filesystem;

namespace
{
constexpr std::uintmax_t largestFolder = 64 << 20;    // of a player: saves, which need a hundredth of it, and downloads

std::uintmax_t measureFolder(const std::string& folder)
{
    std::uintmax_t sum = 0;
    std::error_code error, vanished;
    // Entries whose size can't be read are left out, since file_size then returns the largest
    // number there is; a folder that can't be opened counts as 0.
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (const std::uintmax_t size = entry->file_size(vanished); !vanished)
            sum += size;
    return sum;
}

// Splits behind the last "/".
void splitFolder(const std::string& path, std::string& folder, std::string& name)
{
    const std::size_t nameStart = path.rfind('/') + 1;    // 0 without "/"
    folder = path.substr(0, nameStart);
    name = path.substr(nameStart);
}

bool writeDownload(const DownloadItem& item, const std::string& path, const std::string& bytes)
{
    Device::instance()->createDirectory(getSavePath(item.localFolder));
    return keepDownload(path, bytes);
}

// What stands between us and the server may answer in its place, and what is stored is never asked for again.
bool isWhatWasAskedFor(const ofxHttpResponse& response)
{
    // Without query and case, "PIC.PNG?v=2" is held to being a picture. Other files only fail when
    // their first character after white space is "<", so an empty one passes.
    const std::string address = toLower(withoutQuery(response.url));
    if (address.ends_with(".png") || address.ends_with(".jpg") || address.ends_with(".jpeg"))
        return isPicture(response.body);
    const std::size_t start = response.body.find_first_not_of(" \t\r\n");
    return start == std::string::npos || response.body[start] != '<';    // a web page
}
}

bool keepDownload(const std::string& path, const std::string& bytes)
{
    // A copy that is about to be overwritten counts too, so replacing a file needs room for both.
    const bool hasRoom = measureFolder(getSaveFolder()) + bytes.size() <= largestFolder;
    if (!hasRoom)
        ofLog(OF_WARNING, "%s: not kept, as the folder holds too much already", path);
    return hasRoom && Device::instance()->writeSaveFile(path, bytes);
}

DownloadManagerDelegate::~DownloadManagerDelegate()
{
    if (!getDownloads())
        return;
    // Set to null instead of erased: the download goes on, and finish skips the gap.
    for (DownloadItem& item : getDownloads()->items)
        std::replace(item.delegates.begin(), item.delegates.end(), this,
                     static_cast<DownloadManagerDelegate*>(nullptr));
}

DownloadItem::DownloadItem(const std::string& url, const std::string& localPath)
{
    const std::size_t dot = url.rfind('.');
    splitFolder(url.substr(0, dot), remoteFolder, remoteName);
    if (dot != std::string::npos)
        extension = url.substr(dot + 1);

    splitFolder(localPath, localFolder, localName);
    // The local extension is dropped, as finish appends the remote one: a png meant for
    // "dir/pic.jpg" ends up as "dir/pic.png".
    localName = localName.substr(0, localName.rfind('.'));
}

bool DownloadItem::isValid() const
{
    // A "/" in the extension means that the last dot stood before the name: "host.net/pic" would
    // have the extension "net/pic".
    return !remoteName.empty() && !localName.empty() && !extension.empty() && extension.find('/') == std::string::npos;
}

std::string DownloadItem::getUrl() const
{
    return remoteFolder + remoteName + "." + extension;
}

bool CommonDownloadManager::download(const std::string& url, const std::string& localPath,
                                     DownloadManagerDelegate* delegate)
{
    DownloadItem item(url, localPath);
    const auto isSame = [&item](const DownloadItem& other)
    {
        return other.getUrl() == item.getUrl() && other.localFolder == item.localFolder &&
               other.localName == item.localName;
    };
    if (!Device::instance()->isNetworkAvailable() || !item.isValid() || std::ranges::any_of(items, isSame))
        return false;

    item.delegates.push_back(delegate);
    // Queued before the request goes out, so that even an immediate answer finds its item.
    items.push_back(std::move(item));
    ofxHttpUtils::instance().addUrl(url, this);
    return true;
}

void CommonDownloadManager::onSuccess(const ofxHttpResponse& response)
{
    finish(response, response.status == 200 && isWhatWasAskedFor(response));
}

void CommonDownloadManager::onFailure(const ofxHttpResponse& response)
{
    finish(response, false);
}

void CommonDownloadManager::finish(const ofxHttpResponse& response, bool answered)
{
    // One URL may be on its way to two local paths; each answer then ends the earliest of them.
    const auto found = std::ranges::find(items, response.url, &DownloadItem::getUrl);
    if (found == items.end())
        return;

    // Copied and removed before the delegates hear of it, as a callback may call download, which
    // changes items and would refuse a repeat of a request still listed.
    const DownloadItem item = *found;
    items.erase(found);
    const std::string path = getSavePath(item.localFolder + item.localName + "." + item.extension);
    const bool written = answered && writeDownload(item, path, response.body);

    for (DownloadManagerDelegate* delegate : item.delegates)
    {
        if (delegate && written)
            delegate->downloadFinished(response.url, path);
        else if (delegate)
            delegate->downloadFailed(response.url);
    }
}
