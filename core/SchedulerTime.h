#pragma once

#include <cstddef>
#include <vector>

class SchedulerTime;

class TimerListener
{
public:
    TimerListener() = default;
    TimerListener(const TimerListener&) {}                              // a copy is not scheduled
    TimerListener& operator=(const TimerListener&) { return *this; }    // and each keeps its own entry
    virtual ~TimerListener();                                           // cancels its entry
    virtual void onTimer(double elapsedMs) = 0;                         // the time gathered since the last call

private:
    friend class SchedulerTime;
    SchedulerTime* scheduler = nullptr;    // that holds its entry
};

// Calls listeners at intervals, at most once in a frame. The application owns the one scheduler.
class SchedulerTime
{
public:
    SchedulerTime() = default;
    SchedulerTime(const SchedulerTime&) = delete;
    SchedulerTime& operator=(const SchedulerTime&) = delete;
    ~SchedulerTime();

    // Nothing when it has an entry. A count of 0 or 1: once; below 0: for ever.
    void schedule(TimerListener* listener, float intervalSeconds, int repeatCount);
    void cancel(TimerListener* listener);
    bool isScheduled(const TimerListener* listener) const;
    void update(double elapsedMs);

private:
    struct Entry
    {
        TimerListener* listener;    // null once cancelled
        double intervalMs;
        int callsLeft;    // below 0: for ever
        double gatheredMs = 0;
    };
    void advance(std::size_t index, double elapsedMs);

    std::vector<Entry> entries;
};

SchedulerTime* getScheduler();    // the game's; null until it is made
