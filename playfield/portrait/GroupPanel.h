/*
 * Declares the panel that owns the widgets of an open group, and the helper that gives a widget
 * its rectangle, scale and alpha. An empty group name stands for a closed panel, so there is no
 * separate flag to keep in step.
 */
#pragma once

#include "game/state/Game.h"
#include "game/widgets/GroupImage.h"
#include "playfield/portrait/GroupScene.h"

#include <memory>
#include <vector>

class ElementImage;

// An open group on the upright playfield: its picture and its elements.
class GroupPanel
{
public:
    GroupPanel();
    ~GroupPanel();

    void show(Side side, const PanelScene& scene, const Game& game);
    void place(const PanelScene& from, const PanelScene& to, float t);
    void appear();
    void disappear();
    void update(double elapsedMs);

    bool isOpen() const { return !getGroupName().empty(); }
    const std::string& getGroupName() const { return header.getGroupName(); }
    // The panel keeps ownership; the images are replaced by the next show().
    const std::vector<std::unique_ptr<ElementImage>>& getElements() const { return elements; }
    ElementImage* find(const std::string& element, int copy = 0) const;    // null when there is none
    ElementImage* findAt(const ofPoint& point) const;

    GroupImage header;

private:
    std::vector<std::unique_ptr<ElementImage>> elements;
};

void applyPlacement(Widget& widget, const Placement& placement);
