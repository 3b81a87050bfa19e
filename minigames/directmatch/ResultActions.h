#pragma once

#include "minigames/directmatch/FieldAction.h"
#include "minigames/directmatch/Grid.h"
#include "minigames/directmatch/TileEffects.h"

#include <string>
#include <vector>

namespace qv_directmatch
{

// The only result of a reaction pops in and meets its neighbours.
class SingleReactionResultAction : public TilesAction
{
public:
    SingleReactionResultAction(LayoutMatchDirect& screen, const std::string& element, const Cell& cell);
    void finish() override;

private:
    const Cell cell;
};

// None of them reacts with it: it goes.
class NoMatchWithReactionResultAction : public TilesAction
{
public:
    NoMatchWithReactionResultAction(LayoutMatchDirect& screen, TilePointer result);
};

// One reacts: the result knocks at the others that come before it, then merges into it.
class SingleMatchWithReactionResultAction : public TilesAction
{
public:
    SingleMatchWithReactionResultAction(LayoutMatchDirect& screen, const Cell& cell, TilePointer result,
                                        const Cell& neighbourCell);
    void update(float seconds) override;
    bool isFinished() const override;
    void finish() override;

private:
    void knock();

    const Cell cell, neighbourCell;
    size_t nextDirection = 0;
};

// Several react: a copy of the result merges into each.
class MultipleMatchWithReactionResultAction : public TilesAction
{
public:
    MultipleMatchWithReactionResultAction(LayoutMatchDirect& screen, const Cell& cell, TilePointer result,
                                          const std::vector<Cell>& neighbourCells);
    void finish() override;

private:
    const Cell cell;
    const std::vector<Cell> neighbourCells;    // of the first half of the tiles; the copies follow in the same order
};

// Several results show one after another, and tiles in line with them burst away.
class LineClearingAction : public TilesAction
{
protected:
    using TilesAction::TilesAction;
    Tiles takeLine(Cell first, const Cell& way, int count);    // in this order; empty cells are left out
    void start(const std::vector<std::string>& results, const std::vector<Tiles>& armsBefore,
               const std::vector<Tiles>& armsAfter, const Cell& cell, int bonusTiles);
};

class DoubleReactionResultAction : public LineClearingAction    // the line through both cells
{
public:
    DoubleReactionResultAction(LayoutMatchDirect& screen, const std::string& first, const std::string& second,
                               const Cell& a, const Cell& b);
};

class TripleReactionResultAction : public LineClearingAction    // row and column
{
public:
    TripleReactionResultAction(LayoutMatchDirect& screen, const std::string& first, const std::string& second,
                               const std::string& third, const Cell& cell);
};

}
