#pragma once

#include "playfield/portrait/LayoutGroups.h"

// Draws the groups of the upright playfield where they belong among its widgets.
class GroupsDrawer : public Widget
{
public:
    explicit GroupsDrawer(LayoutGroups& playfield) : Widget("groupsdrawer"), playfield(playfield) {}
    void drawContent() override { playfield.drawGroups(); }

private:
    LayoutGroups& playfield;
};
