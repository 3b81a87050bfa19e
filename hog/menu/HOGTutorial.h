#pragma once

#include "core/EventDispatcher.h"
#include "core/SchedulerTime.h"
#include "progression/tutorials/ATutorial.h"
#include "progression/tutorials/TutorialPopup.h"
#include "ui/widgets/JButton.h"

// Points at the picture that is still locked, until the player asks what it takes.
class HOGTutorial01 : public ATutorial, public EventListener, public TimerListener
{
public:
    HOGTutorial01();
    void start() override;
    void stop() override;
    void onTimer(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    void show();

    TutorialPopup popup;
};

// Then leads from that menu to the main game, where it is to be found: for this visit a button that goes there stands
// in for the way back.
class HOGTutorial02 : public ATutorial, public EventListener, public JButtonDelegate
{
public:
    HOGTutorial02();
    void start() override;
    void stop() override;
    bool onEvent(const Event& event) override;
    void buttonClicked(JButton* button) override;

private:
    void show();
    void restoreBack();

    TutorialPopup popup;
    WidgetPointer<Widget> back;
    WidgetPointer<JButton> replacement;
};
