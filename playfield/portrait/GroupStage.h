#pragma once

#include "playfield/portrait/GroupPanel.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>

// An element of an open group.
struct Tile
{
    Side side = NoSide;
    std::string element;
    int copy = 0;    // puzzles hold several of some elements
    explicit operator bool() const { return side != NoSide; }
    bool operator==(const Tile&) const = default;
};

// What stands on the upright playfield: the groups that can be opened, and the open ones.
class GroupStage
{
public:
    using Overview = std::map<std::string, std::unique_ptr<GroupImage>>;

    void show(const GroupScene& scene);                            // at rest
    void move(GroupScene from, GroupScene to, double duration);    // until the next scene shows
    void stop() { movement.reset(); }
    bool isMoving() const { return movement.has_value(); }
    bool update(double elapsedMs);    // whether a movement has come to its end
    void appear();
    void disappear();

    const Overview& getOverview() const { return overview; }
    GroupPanel& getPanel(Side side) { return panels[side]; }
    ElementImage* getImage(const Tile& tile) const;    // null when it does not stand there
    Tile getTile(Side side, const ElementImage& image) const;
    Tile hitTestElement(const ofPoint& point) const;
    std::string findGroup(const ofPoint& point) const;    // that can be opened; "" for none
    Side findOpenGroup(const ofPoint& point) const;       // by its picture

    std::string hoveredGroup;    // a little larger than the others

private:
    void growHoveredGroup(double elapsedMs);

    struct Movement
    {
        GroupScene from, to;
        double elapsed, duration;
    };
    Overview overview;
    std::array<GroupPanel, 2> panels;    // by side
    std::optional<Movement> movement;
};
