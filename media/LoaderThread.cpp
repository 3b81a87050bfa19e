/*
 * Feeds one worker thread from a map ordered by priority: queueTask inserts under the mutex and
 * wakes the thread, threadedFunction takes out the first entry and runs it unlocked, and isIdle
 * reads the map and priorityInWork under the same mutex.
 */
#include "media/LoaderThread.h"

void LoaderThread::queueTask(int priority, std::function<void()> task)
{
    if (!startThread())
        return task();    // the game has to wait for it
    {
        const std::lock_guard lock(mutex);
        tasks.emplace(priority, std::move(task));
    }
    wakeUp();
}

bool LoaderThread::isIdle(int priority) const
{
    const std::lock_guard lock(mutex);
    const bool isWaiting = !tasks.empty() && tasks.begin()->first >= priority;
    return !isWaiting && (!priorityInWork || *priorityInWork < priority);
}

void LoaderThread::threadedFunction()
{
    while (isThreadRunning())
    {
        std::function<void()> task;
        {
            const std::lock_guard lock(mutex);
            // Taking a task out and noting its priority share one lock, so isIdle cannot find it
            // neither waiting nor in work.
            priorityInWork.reset();
            if (!tasks.empty())
            {
                priorityInWork = tasks.begin()->first;
                task = std::move(tasks.extract(tasks.begin()).mapped());
            }
        }
        if (task)
            task();
        else
            sleepFor(60'000);    // until queueTask wakes it
    }
}
