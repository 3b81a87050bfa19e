#pragma once

#include "minigames/directmatch/FieldAction.h"

namespace qv_directmatch
{

// All tiles burst away in a wave from the lower left, as there is no move left.
class ShuffleClearFieldAction : public TilesAction
{
public:
    explicit ShuffleClearFieldAction(LayoutMatchDirect& screen);
};

// Or as the player has reached the next level.
class ShuffleLevelCompleteFieldAction : public ShuffleClearFieldAction
{
public:
    using ShuffleClearFieldAction::ShuffleClearFieldAction;
    void finish() override;
};

}
