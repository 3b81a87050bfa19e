#pragma once

#include "minigames/directmatch/FieldAction.h"
#include "minigames/directmatch/Grid.h"

namespace qv_directmatch
{

// The player has pushed the tile of cell A onto that of its neighbour B, and they don't react: both come back.
class UnsuccessfullMatchAction : public TilesAction
{
public:
    UnsuccessfullMatchAction(LayoutMatchDirect& screen, const Cell& a, const Cell& b);
    void finish() override;

private:
    const Cell cellA, cellB;
};

// They react.
class SuccessfullMatchAction : public TilesAction
{
public:
    SuccessfullMatchAction(LayoutMatchDirect& screen, const Cell& a, const Cell& b);
    void finish() override;

private:
    const Cell cellA, cellB;
};

// What comes of tile A, from cell A, on tile B: scores, sounds, and the action that shows the results.
void resolveReaction(LayoutMatchDirect& screen, const RenderedMatch2Element& tileA, const RenderedMatch2Element& tileB,
                     const Cell& cellB, const Cell& cellA);

}
