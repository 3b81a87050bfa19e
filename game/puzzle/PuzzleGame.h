#pragma once

#include "game/puzzle/PuzzleSolver.h"
#include "game/state/Game.h"

#include <string>
#include <vector>

// Elements are used up, groups hold only so much, and one element is the goal.
class PuzzleGame : public Game
{
public:
    void reset(ResetType type) override;
    std::vector<ElementInfo*> getGroupElements(const std::string& group, bool onlyObtained) override;    // unit by unit
    void makeReaction(const ReactionSource& source) override;
    void logReaction(const LogicReactionInfo& reaction) override;
    Progress getProgressCounts(bool withGiven = false) override;
    LogicReactionInfo findHintReaction() override { return hint; }
    bool isStarted() override { return hasReacted(); }    // a short way to the goal begins with some progress
    bool usesUpElements() const override { return true; }
    bool isMainGame() const override { return false; }
    bool hasFreeSlots(const ReactionSource& source, const ReactionResult& result, int limit) override;
    bool hasSourceElements(const ReactionSource& source) override;

    void undoLastReaction();    // leaves what the undo screen shows in the message queue
    std::string getTargetElement() const;

private:
    void readTask();
    void lookAhead();
    int getDeadEnd() const;
    void consumeElement(const std::string& name);
    int countUnits(const std::string& group) const;

    PuzzleSolver solver;
    int scale = 0;        // reactions from the start to the goal
    int remaining = 0;    // from here
    LogicReactionInfo hint;
};
