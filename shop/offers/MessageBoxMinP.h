#pragma once

#include "core/SchedulerTime.h"
#include "ui/JMessageBox.h"

class Label;

// A better offer in place of what the player was about to buy. Its first page asks once more before it goes.
class MessageBoxMinP : public JMessageBox, public TimerListener
{
public:
    MessageBoxMinP(const std::string& layoutFile, const std::string& offerName, const std::string& inAppName);
    void willAppear() override;
    void didDisappear() override;
    void close() override;
    void dismiss() override;    // the back key turns the page, too
    void buttonClicked(JButton* button) override;
    void onTimer(double elapsedMs) override;

private:
    void showPage();
    void turnPage();

    const std::string offerName;    // what the player chose
    const std::string inAppName;    // what we offer
    bool secondPage = false;
    bool buy = false;
    Label* timeLabel = nullptr;
};
