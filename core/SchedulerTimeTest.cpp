/*
 * Drives a scheduler by hand with made-up frame lengths and compares the times each timer was
 * given. Through `action` a timer changes the schedule from within its own call.
 */
#include "core/SchedulerTime.h"

#include <gmock/gmock.h>

#include <functional>
#include <memory>

using testing::ElementsAre;

namespace
{
struct Timer : TimerListener
{
    void onTimer(double elapsedMs) override
    {
        calls.push_back(elapsedMs);
        if (action)
            action();
    }
    std::vector<double> calls;
    std::function<void()> action;
};
}

TEST(SchedulerTime, callsOnceInAFrameHoweverLongTheFrameWas)
{
    SchedulerTime scheduler;
    Timer timer;
    scheduler.schedule(&timer, 0.1f, 3);
    scheduler.schedule(&timer, 5, 1);    // has its entry

    // 60 + 190 gives 250; the 150 left + 10 gives 160; the 60 left + 10 + 30 gives 100. The 500
    // comes after the last call.
    for (const double frame : {60.0, 190.0, 10.0, 10.0, 30.0, 500.0})
        scheduler.update(frame);

    // 250 is two intervals and a half: the second call comes in the next frame, the third when the rest is full.
    EXPECT_THAT(timer.calls, ElementsAre(testing::DoubleNear(250, 0.01), testing::DoubleNear(160, 0.01),
                                         testing::DoubleNear(100, 0.01)));
    EXPECT_FALSE(scheduler.isScheduled(&timer));
}

TEST(SchedulerTime, timersMayComeAndGoWhileOthersAreCalled)
{
    SchedulerTime scheduler;
    Timer again, canceller, cancelled;
    auto deleted = std::make_unique<Timer>();

    // Its single call is cancelled before onTimer runs, so it can schedule itself anew, for the
    // next frame.
    again.action = [&] { scheduler.schedule(&again, 0, 1); };
    canceller.action = [&]
    {
        scheduler.cancel(&cancelled);
        // The destructor cancels the entry, which update would otherwise still reach in this
        // frame.
        deleted.reset();
    };
    scheduler.schedule(&again, 0, 0);
    scheduler.schedule(&canceller, 0, -1);
    scheduler.schedule(&cancelled, 0, -1);
    scheduler.schedule(deleted.get(), 0, -1);

    scheduler.update(16);
    scheduler.update(20);
    EXPECT_THAT(again.calls, ElementsAre(16, 20));
    EXPECT_THAT(canceller.calls, ElementsAre(16, 20));
    EXPECT_THAT(cancelled.calls, ElementsAre());
}
