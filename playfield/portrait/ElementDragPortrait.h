#pragma once

#include "game/widgets/ElementImage.h"
#include "playfield/GhostOffer.h"
#include "playfield/portrait/GroupStage.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// The player's hand on the elements of the upright playfield: one is dragged onto another, or both are tapped.
class ElementDragPortrait
{
public:
    ElementDragPortrait(GroupStage& stage, Widget& screen) : stage(stage), screen(screen) {}

    void reset();
    void update(double elapsedMs);

    bool press(const ofPoint& point);    // whether an element lies there
    bool isDragging() const { return static_cast<bool>(dragged); }
    void move(const ofPoint& point);
    void release();
    void cancel();

    bool isSelected(const std::string& element) const { return selected.element == element; }
    void onElementClickPortrait(const Tile& tile);
    void clearSelectedElement();
    void clearSelectedElement(Side side);                                    // when it is there
    bool tryReactionPortrait(const Tile& first, const Tile& second);         // whether they react
    void offer(const std::string& element) { ghostOffer.offer(element); }    // that is still locked by time

    void drawElement(ElementImage& image, const Tile& tile);
    void drawCopy();

private:
    void onElementPressedPortrait(const Tile& tile, const ofPoint& point);
    bool drop();    // whether something came of it
    void flyHome(double elapsedMs);
    void selectElement(const Tile& tile);
    void wobbleSelectedElement();

    GroupStage& stage;
    Widget& screen;    // that tells what happens
    Tile dragged, dropTarget, selected;
    std::unique_ptr<ElementImage> dragCopy;
    struct Flight
    {
        Tile home;
        Placement start;
        double elapsed;
    };
    std::optional<Flight> flight;    // of the copy that was let go
    ofPoint grabOffset;
    double clock = 0;
    GhostOffer ghostOffer;

    struct Shake
    {
        Tile tile;
        float phase;
    };
    std::vector<Shake> shaking;    // elements that don't react
    double shakeClock = 0;
};
