/*
 * Shows the time left until a set end and hides itself once that has passed. Both update and
 * willAppear compare the end with the clock, so nothing has to stop the timer.
 */
#include "shop/widgets/InappTimer.h"

#include "core/Clock.h"
#include "core/FormatTime.h"
#include "ui/widgets/Label.h"

#include <algorithm>

void InappTimer::setEndTime(int64_t seconds)
{
    // While the timer runs the remaining time is above 0, so this makes the next update write the
    // text even if the number is the same as before.
    shownRemaining = 0;
    endTime = seconds;
    show();
}

void InappTimer::willAppear()
{
    TimerWidget::willAppear();
    isRunning() ? show() : hide();
    timeLabel = findChildOf<Label>("time");
}

void InappTimer::update(double elapsedMs)
{
    TimerWidget::update(elapsedMs);
    isRunning() ? updateText() : hide();
}

bool InappTimer::isRunning() const
{
    return endTime > currentTime();
}

void InappTimer::show()
{
    if (isRunning())
        setVisible(true);
}

void InappTimer::hide()
{
    setVisible(false);
}

void InappTimer::updateText()
{
    const int64_t remaining = std::max<int64_t>(0, endTime - currentTime());
    if (remaining == shownRemaining)
        return;
    shownRemaining = remaining;
    if (timeLabel)
        timeLabel->setText(false, formatTime(remaining, timeLabel->getColor()));
}
