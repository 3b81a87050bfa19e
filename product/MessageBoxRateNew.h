#pragma once

#include "ui/JMessageBox.h"

// Asks for one to five stars. Who gives many is led to the page for reviews, anybody else is asked what is wrong.
class MessageBoxRateNew : public JMessageBox, public DialogDelegate
{
public:
    MessageBoxRateNew();
    ~MessageBoxRateNew() override;

    static bool canBeAnswered();    // both pages exist
    void willAppear() override;
    void buttonClicked(JButton* button) override;

    // Of the box that asks what is wrong
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void showRating();
    void rate();
    void complain();

    int rating = 0;    // 0: no star yet
    std::unique_ptr<JMessageBox> complaintBox;
};
