#pragma once

#include <condition_variable>
#include <mutex>
#include <thread>

// Work beside the game: loaders, and clients that wait for a server.
class ofxThread
{
public:
    ofxThread() = default;
    ofxThread(const ofxThread&) = delete;
    ofxThread& operator=(const ofxThread&) = delete;
    virtual ~ofxThread();    // stops it; a subclass calls stopThread() first in its own destructor, while its members
                             // live

    bool startThread();    // nothing while running; false when the system has no more threads
    void stopThread();     // asks the body to end, wakes sleepFor, waits for it (not when called by the thread itself)
    bool isThreadRunning() const;      // what the body's loop tests
    static bool isCallerStopping();    // whether the one that asks was told to stop; long waits test it

protected:
    virtual void threadedFunction() = 0;
    void sleepFor(int milliseconds);    // returns early when the thread is to stop or was woken
    void wakeUp();                      // any thread; while the body is busy, its next sleep ends at once

private:
    void join();

    mutable std::mutex lock;
    std::condition_variable called;
    bool running = false;
    bool woken = false;
    std::thread thread;
};
