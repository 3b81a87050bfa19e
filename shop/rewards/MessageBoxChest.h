#pragma once

#include "core/EventDispatcher.h"
#include "ui/JMessageBox.h"

#include <memory>
#include <string>
#include <vector>

class Commodity;

// What a chest may hold. The list is a setting: names with a weight and an amount each.
struct ChestPrize
{
    std::string name;
    int weight = 0;
    int amount = 0;
};
std::vector<ChestPrize> readChestPrizes(const std::string& text);
ChestPrize drawChestPrize();    // the first one ever is settled

// Shows what was in the chest: "img", "amount" and "text".
class MessageBoxChestSuccess : public JMessageBox
{
public:
    MessageBoxChestSuccess(const Commodity* good, int amount);
    void willAppear() override;
    void buttonClicked(JButton* button) override;

private:
    const Commodity* good;
    int amount;
};

// A chest that opens after an advertisement. The button "continue" asks for it, any other one leaves.
class MessageBoxChest : public JMessageBox, public EventListener
{
public:
    MessageBoxChest();
    void willAppear() override;
    void didDisappear() override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;

private:
    void openChest();

    std::unique_ptr<MessageBoxChestSuccess> prizeBox;
};
