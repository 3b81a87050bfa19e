#include "online/cloud/GetCloudSaveHandler.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "online/cloud/CloudEntity.h"
#include "online/cloud/CloudManager.h"
#include "online/cloud/SavePacker.h"

void GetCloudSaveHandler::onSuccess(const ofxHttpResponse& response)
{
    waiting = false;
    if (kind == Download)
        return receiveSave(response);
    sendStatistic("STAT_CLOUD_UPLOAD_SUCCESS", std::to_string(response.status));
    manager.showBox(CloudManager::UploadSuccess);
}

void GetCloudSaveHandler::onFailure(const ofxHttpResponse& response)
{
    waiting = false;
    const std::string status = std::to_string(response.status);
    if (kind == Upload)
    {
        sendStatistic("STAT_CLOUD_UPLOAD_FAIL", status);
        manager.showBox(CloudManager::UploadError);
    }
    else if (response.status == 404)    // nothing of this player is there
    {
        sendStatistic("STAT_CLOUD_UPLOAD_AUTO", "initial_upload");
        manager.showSyncDialog(noCloudSave);
    }
    else
    {
        sendStatistic("STAT_CLOUD_DOWNLOAD_FAIL", status);
        manager.showBox(CloudManager::DownloadError);
    }
}

void GetCloudSaveHandler::receiveSave(const ofxHttpResponse& response)
{
    const std::string status = std::to_string(response.status);
    const auto save = response.body.size() <= largestCloudEntry ? readCloudEntry(response.body) : std::nullopt;
    if (save && save->archive.empty())
        return onFailure({404, "", "", "", ""});

    const std::string path = getSavePath(downloadedSaves);
    if (!save || save->progress.mainGame == 0 || !areSavesWhole(save->archive) ||
        !Device::instance()->writeSaveFile(path, save->archive))
    {
        const bool isEmpty = response.body.empty();
        sendStatistic("STAT_CLOUD_DOWNLOAD_FAIL",
                      status + (isEmpty ? "_empty_response_body" : "_response_parsing_error"));
        return manager.showBox(CloudManager::DownloadError);
    }
    config().setInt("config_cloud_save_last_checked", static_cast<uint32_t>(currentTime()));
    sendStatistic("STAT_CLOUD_DOWNLOAD_SUCCESS", status);
    manager.showSyncDialog(save->progress);
}
