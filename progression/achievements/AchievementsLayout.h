#pragma once

#include "online/social/ShareBox.h"
#include "ui/Layout.h"

// "LayoutAchievements": shows each achievement in the button called "a" and its id, which has the texts "atext_name"
// and "atext" and the picture "icon". A click opens a box that tells more, and offers those that the player has to
// friends. The command "reset" takes them all away.
class AchievementsLayout : public Layout, public DialogDelegate, public JButtonDelegate
{
public:
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void buttonClicked(JButton* button) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void fillList();
    void offerToShare(const std::string& id);

    std::unique_ptr<JMessageBox> box;
    std::unique_ptr<ShareBox> shareBox;
    std::string chosen;    // the id of the one in the box
};
