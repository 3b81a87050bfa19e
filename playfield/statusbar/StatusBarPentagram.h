#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class AnimationController;
class JButton;
class Label;
class ProgressBarWidget;

// "StatusBarPentagram": the light that reactions need. Children: "pentagram_progress", the reactions that it is enough
// for in "pentagram_stat", the wait for one more in "pentagram_more", the button "pentagram_btn" with a state for each
// kind of light, and the animations "flash_on" while there is hardly any left and "flash_off" when it is back.
class StatusBarPentagram : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;    // "pentagram_power_changed"

private:
    void showLevel();
    void showPower();    // the part that doesn't wait for the gauge
    void showFlash(bool isLow);
    void showWait();
    void showMore(bool visible);

    ProgressBarWidget* progress = nullptr;    // children
    Label* moreLabel = nullptr;
    Label* statLabel = nullptr;
    JButton* button = nullptr;
    AnimationController* flashOn = nullptr;
    AnimationController* flashOff = nullptr;
    double shownLevel = 0;    // percent
    int64_t shownWait = 0;
};
