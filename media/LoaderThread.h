#pragma once

#include "core/ofxThread.h"

#include <climits>
#include <functional>
#include <map>
#include <mutex>
#include <optional>

// Does loading work beside the game, one task after another. Subclasses stop it in their destructors; tasks that still
// wait are dropped.
class LoaderThread : public ofxThread
{
public:
    bool isIdle(int priority = INT_MIN) const;    // all tasks of that priority or a higher one are done

protected:
    void queueTask(int priority, std::function<void()> task);    // returns at once; higher first, then in order
    void threadedFunction() override;

private:
    mutable std::mutex mutex;
    std::multimap<int, std::function<void()>, std::greater<>> tasks;    // by priority
    std::optional<int> priorityInWork;
};
