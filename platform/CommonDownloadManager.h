#pragma once

#include "core/Published.h"
#include "platform/http/ofxHttpEventListener.h"

#include <string>
#include <vector>

class DownloadManagerDelegate
{
public:
    virtual ~DownloadManagerDelegate();    // hears nothing from now on
    virtual void downloadFinished(const std::string& url, const std::string& filePath) = 0;
    virtual void downloadFailed(const std::string& url) = 0;
};

// One file on its way: "http://host/a/pic.png" to "dir/pic.png".
struct DownloadItem
{
    DownloadItem(const std::string& url, const std::string& localPath);
    bool isValid() const;    // a name on both sides, and an extension
    std::string getUrl() const;

    std::string extension;                   // png
    std::string remoteFolder, remoteName;    // http://host/a/, pic
    std::string localFolder, localName;      // dir/, pic
    int state = 0, error = 0;
    std::vector<DownloadManagerDelegate*> delegates;
};

// Brings files from the net into the save folder.
class CommonDownloadManager : public ofxHttpEventListener
{
public:
    // False when nothing was begun: no network, no proper names, or the same download is on its way.
    bool download(const std::string& url, const std::string& localPath, DownloadManagerDelegate* delegate);
    void onSuccess(const ofxHttpResponse& response) override;
    void onFailure(const ofxHttpResponse& response) override;

private:
    friend class DownloadManagerDelegate;
    void finish(const ofxHttpResponse& response, bool answered);

    std::vector<DownloadItem> items;    // in the order of their requests
    Published<CommonDownloadManager> published{this};
};

// False when the disk doesn't take it, or when the player's folder would hold too much.
bool keepDownload(const std::string& path, const std::string& bytes);

inline CommonDownloadManager* getDownloads()
{
    return Published<CommonDownloadManager>::get();
}
