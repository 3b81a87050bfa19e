#pragma once

#include "playfield/portrait/GroupScene.h"

#include <array>
#include <string>
#include <vector>

class ElementDragPortrait;
class LayoutGroups;

// What others want to be shown or done on the upright playfield: groups to be open, an element to be selected, or a
// pair to react. It happens step by step, whenever everything rests.
class GroupRequests
{
public:
    GroupRequests(LayoutGroups& playfield, ElementDragPortrait& hand) : playfield(playfield), hand(hand) {}

    void selectElement(const std::string& name);
    void showGroup(const std::string& group);                              // beside the one that the player opened last
    void showGroups(const std::string& left, const std::string& right);    // in place of all other wishes
    void reactPair(const std::string& first, const std::string& second);
    void serve();

private:
    void openGroups();
    void react();

    LayoutGroups& playfield;
    ElementDragPortrait& hand;
    std::array<std::string, 2> groups;    // by side, as far as there is a choice
    std::string element;
    std::vector<std::string> pair;
};
