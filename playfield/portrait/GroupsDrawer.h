#pragma once

#include "ui/Widget.h"

class ElementDragPortrait;
class GroupStage;

// Draws the groups of the upright playfield where they belong among its widgets.
class GroupsDrawer : public Widget
{
public:
    GroupsDrawer(GroupStage& stage, ElementDragPortrait& hand) : Widget("groupsdrawer"), stage(stage), hand(hand) {}
    void drawContent() override;

private:
    GroupStage& stage;
    ElementDragPortrait& hand;
};
