#pragma once

#include <functional>

// The thread that entered main(); the event bus, the scheduler and the widget tree assert it.
bool isMainThread();
// Any thread; in order, at the start of the next frame.
void runOnMainThread(std::function<void()> task);
void runMainThreadTasks();    // those that wait now
// Beside the game, and nobody waits for its end. False when the system has no more threads: then it isn't done.
bool runInBackground(std::function<void()> task);
