/*
 * Adds each frame's time to the entries and calls the listeners whose interval is full. Listener
 * and scheduler point to each other, and the one destroyed first clears the other's pointer. While
 * listeners are called, entries are only emptied or appended, so the indexes stay valid; update
 * erases the empty ones at the end.
 */
#include "core/SchedulerTime.h"

#include "core/MainThread.h"

#include <algorithm>
#include <cassert>

TimerListener::~TimerListener()
{
    if (scheduler)
        scheduler->cancel(this);
}

SchedulerTime::~SchedulerTime()
{
    for (const Entry& entry : entries)
    {
        if (entry.listener)
            entry.listener->scheduler = nullptr;
    }
}

void SchedulerTime::schedule(TimerListener* listener, float intervalSeconds, int repeatCount)
{
    assert(isMainThread());
    if (!listener || listener->scheduler)
        return;

    // In advance a count of 0 would never run out, so it becomes 1.
    entries.push_back({listener, intervalSeconds * 1000.0f, repeatCount == 0 ? 1 : repeatCount});
    listener->scheduler = this;
}

void SchedulerTime::cancel(TimerListener* listener)
{
    assert(isMainThread());
    if (!isScheduled(listener))
        return;

    std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.listener == listener; })
        ->listener = nullptr;
    listener->scheduler = nullptr;
}

bool SchedulerTime::isScheduled(const TimerListener* listener) const
{
    return listener && listener->scheduler == this;
}

void SchedulerTime::update(double elapsedMs)
{
    assert(isMainThread());
    const std::size_t count = entries.size();    // entries made by the listeners start with the next frame
    for (std::size_t i = 0; i < count; ++i)
        advance(i, elapsedMs);

    std::erase_if(entries, [](const Entry& entry) { return !entry.listener; });
}

void SchedulerTime::advance(std::size_t index, double elapsedMs)
{
    Entry& entry = entries[index];
    if (!entry.listener)
        return;

    entry.gatheredMs += elapsedMs;
    if (entry.gatheredMs < entry.intervalMs)
        return;

    // Copied because cancel empties the entry. After onTimer `entry` isn't touched, as a new entry
    // may have moved the vector.
    TimerListener* const listener = entry.listener;
    const double gathered = entry.gatheredMs;
    // The rest carries over: 250 ms at an interval of 100 leaves 150, enough for a call in the
    // next frame.
    entry.gatheredMs = entry.intervalMs > 0 ? gathered - entry.intervalMs : 0;

    if (entry.callsLeft > 0 && --entry.callsLeft == 0)
        cancel(listener);    // before the call, so that it may schedule itself again
    listener->onTimer(gathered);
}
