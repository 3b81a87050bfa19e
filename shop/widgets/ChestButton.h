#pragma once

#include "ui/widgets/JButton.h"

#include <cstdint>
#include <memory>

class MessageBoxChest;

// "ChestButton": a chest that stands on the screen for some minutes each day and is opened for an advertisement. The
// text "timer_text" shows how long it stays. It sends "chest_show" and "chest_hide".
class ChestButton : public JButton, public JButtonDelegate
{
public:
    explicit ChestButton(const std::string& name = "");
    ~ChestButton() override;

    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;

private:
    std::unique_ptr<MessageBoxChest> chest;    // the one that was opened last
};

bool isChestThere(int64_t now);    // keeps in the settings since when it is
