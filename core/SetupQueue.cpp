/*
 * Runs setup steps in the order they were added, over several calls if a budget is given; once
 * drained, it runs new steps at once until restart.
 */
#include "core/SetupQueue.h"

#include <chrono>

void SetupQueue::addStep(std::function<void()> step)
{
    if (drained)
        step();
    else
        steps.push_back(std::move(step));
}

bool SetupQueue::runSteps(double budgetMs)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    const std::chrono::duration<double, std::milli> budget(budgetMs);

    while (!steps.empty())
    {
        const std::function<void()> step = std::move(steps.front());
        steps.pop_front();
        step();

        // At least one step runs in each call, however small the budget, and 0 or less means no
        // limit.
        if (budgetMs > 0 && !steps.empty() && Clock::now() - start >= budget)
            return false;
    }

    drained = true;
    return true;
}

bool SetupQueue::hasDrained() const
{
    return drained;
}

void SetupQueue::restart()
{
    drained = false;
}
