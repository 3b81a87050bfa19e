#pragma once

#include "ui/animation/Effector.h"

#include <deque>
#include <memory>

// Plays its effectors one after another and lets go of those that have finished. Finished: empty. The chain may be
// cleared or filled by what its effectors call.
class EffectorChain : public Effector
{
public:
    EffectorChain();
    ~EffectorChain() override;

    void addEffector(std::unique_ptr<Effector> effector);
    void clear();
    bool isEmpty() const;

    void update(double elapsedMs) override;
    void draw() override;    // the one that runs
    bool isFinished() const override;
    void finish() override;    // all the steps that are left

private:
    // Shared with an update under way, so that what runs outlives the chain.
    std::shared_ptr<std::deque<std::shared_ptr<Effector>>> effectors;
};
