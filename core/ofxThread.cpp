/*
 * Runs a body on its own std::thread and ends it by agreement: stopThread() clears `running` under
 * the lock, cuts a sleep short and joins once the body has returned.
 */
#include "core/ofxThread.h"

#include <chrono>
#include <system_error>

static thread_local const ofxThread* caller = nullptr;

ofxThread::~ofxThread()
{
    stopThread();
}

bool ofxThread::startThread()
{
    {
        const std::lock_guard guard(lock);
        if (running)
            return true;
    }
    join();    // a body that has ended by itself

    const auto run = [this]
    {
        caller = this;
        threadedFunction();
        const std::lock_guard guard(lock);
        running = false;
    };
    // Held until `running` is true: a new body that asks isThreadRunning() waits for it, and one
    // that ends at once can't have its false overwritten.
    const std::lock_guard guard(lock);
    try
    {
        thread = std::thread(run);
        return running = true;
    }
    catch (const std::system_error&)
    {
        return false;
    }
}

void ofxThread::stopThread()
{
    {
        const std::lock_guard guard(lock);
        running = false;
    }
    called.notify_all();
    join();
}

bool ofxThread::isThreadRunning() const
{
    const std::lock_guard guard(lock);
    return running;
}

bool ofxThread::isCallerStopping()
{
    return caller && !caller->isThreadRunning();
}

void ofxThread::sleepFor(int milliseconds)
{
    std::unique_lock guard(lock);
    called.wait_for(guard, std::chrono::milliseconds(milliseconds), [this] { return !running || woken; });
    // A wakeUp() from before the sleep is kept in `woken` and used up here.
    woken = false;
}

void ofxThread::wakeUp()
{
    {
        const std::lock_guard guard(lock);
        woken = true;
    }
    called.notify_all();
}

void ofxThread::join()
{
    // A thread that joined itself would wait for its own end.
    if (thread.joinable() && thread.get_id() != std::this_thread::get_id())
        thread.join();
}
