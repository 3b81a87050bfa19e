#include "online/cloud/CloudSaveDialog.h"

#include "game/widgets/CloudSyncProgressLabel.h"

#include <map>
#include <string>

static std::string chooseLayout(const CloudProgress& cloud)
{
    const std::string kind = cloud.mainGame < 0 ? "no_facebook" : cloud.mainGame == 0 ? "no_server" : "server";
    return "message_box/message_box_cloud_sync_" + kind + ".xml";
}

CloudSaveDialog::CloudSaveDialog(const CloudProgress& local, const CloudProgress& cloud)
    : JMessageBox(chooseLayout(cloud)), local(local), cloud(cloud)
{
}

void CloudSaveDialog::willAppear()
{
    choice = Nothing;
    JMessageBox::willAppear();
    for (const char* name : {"upload_button", "download_button", "download_button_gray", "facebook_button"})
    {
        if (auto* button = findChildOf<JButton>(name))
            button->delegate = this;
    }
    if (auto* label = findChildOf<CloudSyncProgressLabel>("current_progress"))
        label->setProgress(local);
    if (auto* label = findChildOf<CloudSyncProgressLabel>("cloud_progress"))
        label->setProgress(cloud);
}

void CloudSaveDialog::buttonClicked(JButton* button)
{
    if (closing || !button)
        return;
    const std::map<std::string, Choice> choices = {
        {"upload_button", cloud.mainGame < 0 ? Impossible : Upload},
        {"download_button", isCloudEmpty() ? Impossible : Download},
        {"download_button_gray", Impossible},
        {"facebook_button", Login},
    };
    const auto chosen = choices.find(button->getName());
    if (chosen == choices.end())
        return JMessageBox::buttonClicked(button);
    choice = chosen->second;
    close();
}
