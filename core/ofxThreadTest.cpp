/*
 * Starts and stops a worker that sleeps for a minute at a time, and tries to start it while no new
 * threads are to be had.
 */
#include "core/ofxThread.h"
#include "core/MainThread.h"
#include "core/NoMoreThreads.h"

#include <gtest/gtest.h>

#include <chrono>

namespace
{
struct Worker : ofxThread
{
    ~Worker() override { stopThread(); }
    void threadedFunction() override
    {
        // Only queued here; it runs when the test calls runMainThreadTasks(), so the flag stays
        // false until then.
        runOnMainThread([this] { onMainThread = isMainThread(); });
        while (isThreadRunning())
            sleepFor(60'000);
        ++ends;
    }
    bool onMainThread = false;
    int ends = 0;
};
}

TEST(ofxThread, stopsAtOnceAndStartsAgain)
{
    const auto start = std::chrono::steady_clock::now();
    Worker worker;
    for (int run = 1; run <= 2; ++run)
    {
        worker.startThread();
        worker.startThread();    // runs already
        worker.stopThread();
        // stopThread() has joined the body, so `ends` can be read without a lock.
        EXPECT_EQ(worker.ends, run);
        EXPECT_FALSE(worker.isThreadRunning());
    }
    // Less than one sleep of 60 seconds, so a stop that waited for its end would fail.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(30));

    EXPECT_FALSE(worker.onMainThread);
    runMainThreadTasks();
    EXPECT_TRUE(worker.onMainThread);
}

TEST(ofxThread, tellsWhenItCannotBegin)
{
    Worker worker;
    {
        const NoMoreThreads busy;
        EXPECT_FALSE(worker.startThread());
        EXPECT_FALSE(worker.isThreadRunning());
        EXPECT_FALSE(runInBackground([] {}));
    }
    EXPECT_TRUE(worker.startThread());
    EXPECT_TRUE(runInBackground([] {}));
}
