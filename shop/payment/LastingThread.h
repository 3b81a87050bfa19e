#pragma once

#include "core/SchedulerTime.h"
#include "core/ofxThread.h"

// Who pays gets nothing without it: where the system has no more threads, it begins as soon as there is one.
class LastingThread : public ofxThread, private TimerListener
{
protected:
    void begin()
    {
        if (!startThread())
            getScheduler()->schedule(this, 10, 1);
    }

private:
    void onTimer(double) override { begin(); }
};
