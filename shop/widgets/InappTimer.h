#pragma once

#include "ui/Widget.h"

class Label;

// A widget that counts down in its child "time".
class TimerWidget : public Widget
{
public:
    using Widget::Widget;
    virtual bool isRunning() const = 0;
    virtual bool isShown() const = 0;
    virtual void show() = 0;
    virtual void hide() = 0;
    virtual void updateText() = 0;
};

// "InappTimer": until an offer ends. Hidden while there is none.
class InappTimer : public TimerWidget
{
public:
    using TimerWidget::TimerWidget;
    void setEndTime(int64_t seconds);    // since 1970; 0: no offer

    void willAppear() override;
    void update(double elapsedMs) override;
    bool isRunning() const override;
    bool isShown() const override { return isVisible(); }
    void show() override;
    void hide() override;
    void updateText() override;

private:
    Label* timeLabel = nullptr;
    int64_t endTime = 0;
    int64_t shownRemaining = 0;
};
