/*
 * Runs a queue of effectors from the front, one at a time, dropping each when it has finished.
 * Callbacks may change the queue in the middle of a step, so the loops hold their own references
 * to the queue and to the current effector.
 */
#include "ui/animation/EffectorChain.h"

#include <algorithm>

EffectorChain::EffectorChain() : effectors(std::make_shared<std::deque<std::shared_ptr<Effector>>>()) {}

EffectorChain::~EffectorChain()
{
    // An update under way shares this queue; emptying it ends that loop.
    clear();
}

void EffectorChain::addEffector(std::unique_ptr<Effector> effector)
{
    if (effector)
        effectors->push_back(std::move(effector));
}

void EffectorChain::clear()
{
    effectors->clear();
}

bool EffectorChain::isEmpty() const
{
    return effectors->empty();
}

void EffectorChain::update(double elapsedMs)
{
    const auto running = effectors;    // whoever hears that one has finished may clear, refill or delete this chain
    while (!running->empty())
    {
        const std::shared_ptr<Effector> first = running->front();
        first->update(elapsedMs);
        if (!first->isFinished())
            return;
        // A callback may have cleared or refilled the queue; popping blindly would then drop a
        // newcomer.
        if (!running->empty() && running->front() == first)
            running->pop_front();
        elapsedMs = 0;    // the next one starts in this frame
    }
}

void EffectorChain::draw()
{
    if (!effectors->empty())
        effectors->front()->draw();
}

bool EffectorChain::isFinished() const
{
    return std::all_of(effectors->begin(), effectors->end(),
                       [](const auto& effector) { return effector->isFinished(); });
}

void EffectorChain::finish()
{
    const auto running = effectors;
    while (!running->empty())
    {
        const std::shared_ptr<Effector> first = running->front();
        // Taken out first, so that a nested finish does not meet it again.
        running->pop_front();
        first->finish();
    }
}
