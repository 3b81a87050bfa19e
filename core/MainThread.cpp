/*
 * Hands work from one thread to another: tasks queue up under a lock until runMainThreadTasks()
 * runs them in order, while runInBackground() starts a detached thread.
 */
#include "core/MainThread.h"

#include <mutex>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

namespace
{
std::mutex tasksLock;
std::vector<std::function<void()>> tasks;

const bool mainThreadIsKnown = isMainThread();    // asked first before main() starts, when there is no other thread
}

bool isMainThread()
{
    // Set once, by whichever thread calls first.
    static const std::thread::id mainThread = std::this_thread::get_id();
    return std::this_thread::get_id() == mainThread;
}

void runOnMainThread(std::function<void()> task)
{
    const std::lock_guard lock(tasksLock);
    tasks.push_back(std::move(task));
}

void runMainThreadTasks()
{
    std::vector<std::function<void()>> waiting;    // takes no memory in a frame without tasks
    {
        const std::lock_guard lock(tasksLock);
        waiting.swap(tasks);
    }
    // Runs without the lock, so a task may call runOnMainThread() without a deadlock; the new task
    // waits for the next round.
    for (const std::function<void()>& task : waiting)
        task();
}

bool runInBackground(std::function<void()> task)
{
    try
    {
        std::thread(std::move(task)).detach();
        return true;
    }
    catch (const std::system_error&)
    {
        return false;
    }
}
