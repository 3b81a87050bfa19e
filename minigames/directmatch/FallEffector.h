#pragma once

#include "media/graphic/Effectors.h"
#include "minigames/directmatch/Grid.h"

namespace qv_directmatch
{

class MatchField;

// A tile falls, faster and faster, until it is in its cell, where it bounces.
class FallEffector : public graphic::Effector
{
public:
    FallEffector(float delay, MatchField& field, const Cell& cell);
    void update(float seconds) override;
    void apply() override;
    void onFinish() override;
    Effector* clone() const override;

    Cell cell;    // may change on the way
    float getWaitingTime() const;

private:
    MatchField* field;
    float velocity = 0;
    float lastStep = 0;
};

}
