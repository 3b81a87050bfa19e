#pragma once

#include "playfield/portrait/GroupScene.h"

class GroupStage;

// The way from the overview of all groups to one or two open ones, and back. Each step is a short movement, and the
// state changes as that ends.
class GroupTransitions
{
public:
    enum State
    {
        Nothing = 0,    // on the way in or out
        Overview = 1,
        LeftOpen = 2,
        RightOpen = 3,
        BothOpen = 4
    };

    explicit GroupTransitions(GroupStage& stage) : stage(stage) {}

    // Shows what the player left open, with what has been found since; or the overview comes in, each group from its
    // rectangle if it has one.
    void appear(const ofRectangle& field, const GroupArranger::Rects& startRects);
    void reset();     // the next time it begins with the overview
    void finish();    // the movement has ended

    void openGroup(Side side, const std::string& group);
    void openSecondGroup(Side side, const std::string& group);
    void closeOneOfTwo(Side side);
    void closeGroup(Side side);
    void closeBothGroups();
    void leaveOverview();

    State getState() const { return state; }
    Side getLastOpened() const { return lastOpened; }    // where the second group has opened
    const ofRectangle& getField() const { return arranger.field; }

private:
    void showOverview(const GroupArranger::Rects& startRects);
    PanelScene arrangePanel(Side side, const std::string& group) const;
    GroupScene arrange(State wanted) const;
    void start(GroupScene from, GroupScene to, State wanted);

    GroupStage& stage;
    GroupArranger arranger;
    State state = Nothing;
    State target = Nothing;    // of the movement
    Side lastOpened = NoSide;
};
