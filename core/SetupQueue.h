#pragma once

#include <deque>
#include <functional>

// Work that is too long for one frame, cut into steps.
class SetupQueue
{
public:
    void addStep(std::function<void()> step);    // runs it at once when the queue has drained
    // Whether the queue has drained. Otherwise, between two steps, the budget was used up; 0: no limit.
    bool runSteps(double budgetMs = 0);
    bool hasDrained() const;    // false at first
    void restart();             // takes steps again

private:
    std::deque<std::function<void()>> steps;
    bool drained = false;
};
