#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/Published.h"
#include "core/SchedulerTime.h"
#include "online/cloud/CloudProgress.h"
#include "online/cloud/CloudSaveDialog.h"
#include "online/cloud/GetCloudSaveHandler.h"
#include "ui/Dialog.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// Takes the player's saves to the cloud and back. Nothing is mixed: the player chooses the direction, and all of them
// travel. Exists only where there is a cloud.
class CloudManager : public DialogDelegate, public EventListener, public TimerListener, public IReload
{
public:
    enum Box : DialogTag
    {
        ConnectError = 0,
        UploadSuccess = 1,
        UploadError = 2,
        DownloadError = 3,
        SyncDialog = 4,
        ReplaceSuccess = 5,
        UploadWarning = 6,
        DownloadWarning = 7,
        NotPossible = 9
    };

    CloudManager();

    void onCloudButton();
    bool isBusy() const;        // something is on the way
    void startDebugUpload();    // a copy for whoever looks for a fault

    void showBox(Box box);    // nothing while another one waits for the player
    void showSyncDialog(const CloudProgress& cloud);

    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;
    void reload() override;

private:
    void connectFacebook();
    void download();
    void startUpload();
    void followChoice(const CloudSaveDialog& dialog);
    void replaceSaves();
    void goOnWith(void (CloudManager::*step)());

    std::optional<GetCloudSaveHandler> handler;    // of the reply that is awaited
    std::unique_ptr<CloudSaveDialog> dialog;       // as long as the player looks at it
    bool isBoxShown = false;
    bool isAnswerOutdated = false;    // the question was for the player before
    bool isAwaitingFacebookId = false;
    void (CloudManager::*nextStep)() = nullptr;    // once a box has gone
    Published<CloudManager> published{this};
};

inline CloudManager* getCloud()
{
    return Published<CloudManager>::get();
}
