#pragma once

#include "core/Geometry.h"

#include <array>
#include <map>
#include <string>
#include <utility>
#include <vector>

enum Side
{
    LeftSide = 0,
    RightSide = 1,
    NoSide = -1
};

inline Side getOtherSide(Side side)
{
    return side == LeftSide ? RightSide : LeftSide;
}

struct Placement
{
    ofRectangle rect;
    float scale = 1;
    float alpha = 1;
};
Placement lerpPlacement(const Placement& from, const Placement& to, float t);

// An open group: its picture, and its elements beside it.
struct PanelScene
{
    std::string group;    // "": none is open
    Placement header;
    std::vector<std::pair<std::string, Placement>> elements;
};

// Where everything on the upright playfield stands at the start or at the end of a movement.
struct GroupScene
{
    using Overview = std::map<std::string, Placement>;    // the groups that can be opened
    Overview overview;
    std::array<PanelScene, 2> panels;    // by side
};

// Finds a place for everything.
class GroupArranger
{
public:
    using Rects = std::map<std::string, ofRectangle>;

    ofRectangle field;     // the room for groups
    ofRectangle screen;    // the whole window
    ofPoint groupSize;     // of the largest picture, in whole units like the next
    ofPoint elementSize;
    std::vector<std::string> groups;    // opened ones, in order

    GroupScene::Overview arrangeAll() const;
    GroupScene::Overview arrangeBeside(Side side) const;    // in the half that an open group leaves free
    // Half of them beyond each edge of the window, but those with a rectangle start from there.
    GroupScene::Overview arrangeOutside(const Rects& known) const;
    // As `group` becomes an open one, the others make room.
    GroupScene::Overview arrangeAround(Side side, const std::string& group, const ofRectangle& header) const;

    PanelScene arrangePanel(Side side, const std::string& group, const std::vector<std::string>& elements) const;
    static PanelScene moveOut(PanelScene panel, Side side);    // unseen, a little beside its place

private:
    struct Grid
    {
        int columns;
        float scale;
    };
    static Grid chooseGrid(int count, bool wide);
    ofPoint getCell(const Grid& grid) const;
    GroupScene::Overview arrangeColumns(const Grid& grid, float left) const;
};
