#pragma once

#include "ui/JMessageBox.h"

// Tells the player that a product brings twice its mana for a while, and leads to the shop.
class MessageBoxX2 : public JMessageBox
{
public:
    MessageBoxX2(const std::string& layoutFile, const std::string& inAppName);
    void willAppear() override;
    void buttonClicked(JButton* button) override;

private:
    const std::string inAppName;
};

void openBankAt(const std::string& inAppName);    // with that product in sight
