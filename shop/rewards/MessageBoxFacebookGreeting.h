#pragma once

#include "ui/JMessageBox.h"

#include <string>

// Asks whether to connect a social network. It goes when the attempt has ended, however that went.
class MessageBoxFacebookGreeting : public JMessageBox, public DialogDelegate
{
public:
    explicit MessageBoxFacebookGreeting(const std::string& layoutFile = "");

    void willAppear() override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void connectFacebook();
};
