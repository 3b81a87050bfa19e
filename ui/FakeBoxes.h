#pragma once

#include "ui/Screens.h"
#include "ui/dialogs/WaitScreen.h"

#include <memory>
#include <string>
#include <vector>

// For tests: remembers what the player was told in place of showing it.
class FakeBoxes : public Screens
{
public:
    std::vector<std::string> messages;

    Layout* getCurrentLayout() override { return nullptr; }
    JMessageBox* showMessageBox(DialogDelegate*, DialogTag, const std::string& message, const std::string&,
                                const std::string& = "") override
    {
        messages.push_back(message);
        return nullptr;
    }
    JMessageBox* showMessageBoxOfType(const std::string&, DialogDelegate* delegate, DialogTag tag,
                                      const std::string& message, const std::string& first,
                                      const std::string& second = "") override
    {
        return showMessageBox(delegate, tag, message, first, second);
    }
    JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                const std::string& first, const std::string& second) override
    {
        showMessageBox(delegate, tag, message, first, second);
        return box;
    }
    void setWaitScreen(std::unique_ptr<WaitScreen> screen) override { waitScreen = std::move(screen); }
    WaitScreen* getWaitScreen() override { return waitScreen.get(); }

private:
    std::unique_ptr<WaitScreen> waitScreen;
};
