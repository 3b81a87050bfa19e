#pragma once

#include "ui/JMessageBox.h"

// Tells of the product that brings the most on top at the moment, and leads to the bank.
class MessageBoxShowInAppBonus : public JMessageBox
{
public:
    MessageBoxShowInAppBonus();
    void willAppear() override;
    void buttonClicked(JButton* button) override;
};

bool shouldShowInAppBonusBox();    // not to somebody who has only just begun
