#pragma once

#include "online/cloud/CloudProgress.h"
#include "ui/JMessageBox.h"

// Shows what is saved here and in the cloud side by side, in the labels "current_progress" and "cloud_progress", and
// lets the player choose a direction.
class CloudSaveDialog : public JMessageBox
{
public:
    enum Choice
    {
        Nothing,
        Upload,
        Download,
        Login,
        Impossible    // an upload without a login, or a download where nothing is
    };

    CloudSaveDialog(const CloudProgress& local, const CloudProgress& cloud);
    void willAppear() override;
    void buttonClicked(JButton* button) override;

    Choice getChoice() const { return choice; }
    bool isCloudEmpty() const { return cloud.mainGame <= 0; }

private:
    CloudProgress local, cloud;
    Choice choice = Nothing;
};
