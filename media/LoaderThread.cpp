#include "media/LoaderThread.h"

void LoaderThread::queueTask(int priority, std::function<void()> task)
{
    {
        const std::lock_guard lock(mutex);
        tasks.emplace(priority, std::move(task));
    }
    startThread();
    wakeUp();
}

bool LoaderThread::isIdle() const
{
    const std::lock_guard lock(mutex);
    return tasks.empty() && !isWorking;
}

void LoaderThread::threadedFunction()
{
    while (isThreadRunning())
    {
        std::function<void()> task;
        {
            const std::lock_guard lock(mutex);
            if (!tasks.empty())
                task = std::move(tasks.extract(tasks.begin()).mapped());
            isWorking = task != nullptr;
        }
        if (task)
            task();
        else
            sleepFor(60'000);    // until queueTask wakes it
    }
}
