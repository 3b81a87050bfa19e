#include "online/cloud/CloudManager.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Paths.h"
#include "core/SaveQueue.h"
#include "core/SchedulerTime.h"
#include "core/Services.h"
#include "game/state/GameFlow.h"
#include "online/cloud/CloudEntity.h"
#include "online/cloud/SavePacker.h"
#include "online/server/ServiceRequest.h"
#include "online/social/FaceBookLogin.h"
#include "online/social/SocialHandlerQueue.h"
#include "ui/ChangeWidgetController.h"
#include "ui/DialogManager.h"
#include "ui/Screens.h"

#include <Poco/DateTimeFormat.h>
#include <Poco/DateTimeFormatter.h>
#include <Poco/Timestamp.h>
#include <map>

namespace
{
struct BoxText
{
    const char* key;
    bool isQuestion;
};
const std::map<CloudManager::Box, BoxText> boxTexts = {
    {CloudManager::ConnectError, {"MESSAGEBOX_FACEBOOK_CONNECT_ERROR", true}},
    {CloudManager::UploadSuccess, {"MESSAGEBOX_CLOUD_UPLOAD_SUCCESS", false}},
    {CloudManager::UploadError, {"MESSAGEBOX_CLOUD_UPLOAD_ERROR", true}},
    {CloudManager::DownloadError, {"MESSAGEBOX_CLOUD_DOWNLOAD_ERROR", true}},
    {CloudManager::ReplaceSuccess, {"MESSAGEBOX_CLOUD_REPLACE_SUCCESS", false}},
    {CloudManager::UploadWarning, {"MESSAGEBOX_CLOUD_UPLOAD_WARNING", true}},
    {CloudManager::DownloadWarning, {"MESSAGEBOX_CLOUD_DOWNLOAD_WARNING", true}},
    {CloudManager::NotPossible, {"MESSAGEBOX_CLOUD_FACEBOOK", false}},
};

HttpHeaders makeCloudHeaders()
{
    return {{"Accept", "application/atom+xml,application/xml"},
            {"Accept-Charset", "UTF-8"},
            {"Content-Type", "application/atom+xml"},
            {"DataServiceVersion", "1.0;NetFx"},
            {"If-None-Match", ""},
            {"MaxDataServiceVersion", "2.0;NetFx"},
            {"x-ms-date", Poco::DateTimeFormatter::format(Poco::Timestamp(), Poco::DateTimeFormat::HTTP_FORMAT)},
            {"x-ms-version", "2012-02-12"}};
}

void requestCloud(int method, const CloudEntity& entity, const std::string& body, ofxHttpEventListener* listener)
{
    requestService(method, getCloudAddress(), entity.getPath(), makeCloudHeaders(), body, listener);
}

std::vector<std::string> listSaves()
{
    SaveQueue::instance().finish();    // some may be on their way to the disk
    std::vector<FileEntry> entries;
    Device::instance()->listFiles(getSaveFolder(), entries);
    std::vector<std::string> names;
    for (const FileEntry& entry : entries)
    {
        if (!entry.isFolder)
            names.push_back(entry.name);
    }
    return names;
}

bool isCloudEnabled()
{
    return config().getBool("social_net_cloud_enabled");
}
}

CloudManager::CloudManager()
{
    for (const char* event : {"event_social_net_id_received_success", "event_social_net_id_received_fail"})
        EventDispatcher::instance().subscribe(event, this);
    addToReloadList(this);
}

// Another player: what is on its way belongs to the former one.
void CloudManager::reload()
{
    handler.reset();
    isAwaitingFacebookId = false;
    getScheduler()->cancel(this);
    if (std::exchange(dialog, nullptr))
        isBoxShown = false;
    isAnswerOutdated = isBoxShown;
}

bool CloudManager::isBusy() const
{
    return handler && handler->isWaiting();
}

void CloudManager::onCloudButton()
{
    sendStatistic("STAT_CLOUD_BUTTON_PRESS");
    if (!isCloudEnabled() || isBusy())
        return;
    if (findPlayerEntity())
        return download();
    if (!isFacebookLoggedIn())
        return showSyncDialog(noCloudLogin);
    isAwaitingFacebookId = true;
    FBUserIdSaver::request();
}

// Login

void CloudManager::connectFacebook()
{
    isAwaitingFacebookId = false;           // the end of a login before this one says nothing about it
    disconnectSocialNetwork("facebook");    // one without a name is of no use
    getSocialQueue()->giveUpLogin("facebook");
    isAwaitingFacebookId = true;
    connectSocialNetwork("facebook",
                         [](const SocialRequest& ended, bool failed, const std::string&)
                         {
                             CloudManager* const cloud = getCloud();
                             if (cloud && ended.command == "disconnect")
                                 cloud->isAwaitingFacebookId = false;
                             if (failed && cloud)
                                 cloud->showSyncDialog(noCloudLogin);
                         });
}

bool CloudManager::onEvent(const Event& event)
{
    const auto* network = event.data.as<std::string>();
    if (!isAwaitingFacebookId || !network || *network != "facebook")
        return false;
    isAwaitingFacebookId = false;
    if (event.name == "event_social_net_id_received_success")
        download();
    else
        showBox(ConnectError);
    return false;
}

// Requests

void CloudManager::download()
{
    const std::optional<CloudEntity> entity = findPlayerEntity();
    if (!entity || !isCloudEnabled())
        return;
    sendStatistic("STAT_CLOUD_DOWNLOAD_START");
    handler.emplace(*this, GetCloudSaveHandler::Download);
    requestCloud(HttpGet, *entity, "", &*handler);
}

void CloudManager::startUpload()
{
    const std::optional<CloudEntity> entity = findPlayerEntity();
    if (!entity || !isCloudEnabled())
        return;
    const std::string archive = packSaveFiles(listSaves());
    const std::string entry = makePlayerEntry(*entity, archive, gameFlow()->getMainGameProgress());
    if (archive.empty() || entry.size() > largestCloudEntry)
        return showBox(UploadError);    // the cloud keeps what it has
    handler.emplace(*this, GetCloudSaveHandler::Upload);
    requestCloud(HttpPut, *entity, entry, &*handler);
}

void CloudManager::startDebugUpload()
{
    const std::string archive = packSaveFiles(listSaves(), true);
    if (!isCloudEnabled() || archive.empty())
        return;
    sendStatistic("STAT_CLOUD_DEBUG_UPLOAD");
    requestCloud(HttpPut, getDebugEntity(), makeDebugEntry(getDebugEntity(), archive), nullptr);
}

// Boxes

void CloudManager::showBox(Box box)
{
    if (isBoxShown)
        return;
    isBoxShown = true;
    const auto& [key, isQuestion] = boxTexts.at(box);
    showMessageBox(this, box, key, isQuestion ? "MESSAGEBOX_YES" : "DISMISS", isQuestion ? "MESSAGEBOX_NO" : "");
}

void CloudManager::showSyncDialog(const CloudProgress& cloud)
{
    if (isBoxShown)
        return;
    isBoxShown = true;
    dialog = std::make_unique<CloudSaveDialog>(gameFlow()->getMainGameProgress(), cloud);
    getDialogManager()->showDialog(dialog.get(), getDialogRoom(), this, SyncDialog);
}

void CloudManager::dialogClosed(Dialog* closed, DialogTag tag)
{
    isBoxShown = false;
    if (std::exchange(isAnswerOutdated, false))
        return;
    if (const std::unique_ptr<CloudSaveDialog> answered = std::exchange(dialog, nullptr))
        return followChoice(*answered);

    if (tag == NotPossible && getAnswer(closed) == JMessageBox::MiddleButton)
        return showSyncDialog(isFacebookLoggedIn() ? noCloudSave : noCloudLogin);
    if (getAnswer(closed) != JMessageBox::LeftButton)
        return;
    if (tag == UploadWarning)
        startUpload();
    else if (tag == DownloadWarning)
        goOnWith(&CloudManager::replaceSaves);
    else if (tag == ConnectError)
        goOnWith(&CloudManager::connectFacebook);
    else if (tag == UploadError || tag == DownloadError)
        goOnWith(&CloudManager::onCloudButton);
}

void CloudManager::goOnWith(void (CloudManager::*step)())
{
    nextStep = step;
    getScheduler()->schedule(this, 0.1f, 1);    // the box is gone by then
}

void CloudManager::followChoice(const CloudSaveDialog& dialog)
{
    switch (dialog.getChoice())
    {
    case CloudSaveDialog::Upload:
        return dialog.isCloudEmpty() ? startUpload() : showBox(UploadWarning);
    case CloudSaveDialog::Download:
        return showBox(DownloadWarning);
    case CloudSaveDialog::Login:
        return findPlayerEntity() ? download() : connectFacebook();    // the browser may have been quicker
    case CloudSaveDialog::Impossible:
        return showBox(NotPossible);
    case CloudSaveDialog::Nothing:
        break;
    }
}

void CloudManager::onTimer(double)
{
    (this->*nextStep)();
}

void CloudManager::replaceSaves()
{
    if (ChangeWidgetController* const screens = getNavigation())
        screens->setLayout("MainMenu");    // what is played meanwhile saves itself now, not over what is unpacked

    std::string archive;
    if (!Device::instance()->readSaveFile(getSavePath(downloadedSaves), archive) || !unpackSaveFiles(archive))
        return showBox(DownloadError);

    config().save();    // what was set a moment ago would be read from the disk as it was before
    IReload::reloadAll();
    Application::instance()->runSaveConversion(true);
    finishUnpacking();
    Application::instance()->reload();
    sendStatistic("STAT_CLOUD_REPLACE_SUCCESS", "local_replace_success");
    showBox(ReplaceSuccess);
    sendEvent("event_save_replaced");
}
