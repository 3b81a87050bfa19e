#pragma once

#include "core/MainThread.h"

#include <chrono>
#include <functional>
#include <thread>

// For tests: other threads work and their news arrive, as from frame to frame, until it is so. False when it isn't in
// time.
[[nodiscard]] inline bool waitUntil(const std::function<bool()>& condition,
                                    std::chrono::seconds longest = std::chrono::seconds(30))
{
    const auto end = std::chrono::steady_clock::now() + longest;
    while (!condition())
    {
        if (std::chrono::steady_clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        runMainThreadTasks();
    }
    return true;
}
