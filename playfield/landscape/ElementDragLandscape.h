#pragma once

#include "game/widgets/BaseElementImage.h"
#include "playfield/GhostOffer.h"
#include "ui/animation/EffectorGroup.h"

class BaseGroupLandscapeGameWidget;

// The player's hand on the elements of the table: one is dragged onto another, or both are tapped. While an element is
// dragged a larger copy of it follows the pointer, and what it would fall on grows too.
class ElementDragLandscape
{
public:
    explicit ElementDragLandscape(BaseGroupLandscapeGameWidget& table) : table(table) {}

    void appear();
    void disappear();
    void update(double elapsedMs);
    bool isAtRest() const { return effects.isFinished(); }    // nothing shakes, swings or flies

    void press(BaseElementImage& image, const ofPoint& point);
    void move(const ofPoint& point);
    void release(BaseElementImage& image, const ofPoint& point);
    bool isDragging() const { return static_cast<bool>(dragSource); }
    void endDrag();
    void cancel();    // the release is never heard

    BaseElementImage* getSelected() const { return selected.get(); }
    void select(BaseElementImage& image);
    void deselect();
    void shake(BaseElementImage& first, BaseElementImage& second);    // they don't react
    void forgetElementsOf(Widget& pane);                              // its icons are about to go
    void clearTransientState();

private:
    void startDrag(BaseElementImage& image, const ofPoint& point);
    void flyHome();    // the copy, when nothing came of it
    void landIfHome();
    void tap(BaseElementImage& image);
    BaseElementImage* findTarget() const;
    void highlight(BaseElementImage* image);
    void clearHighlight() { highlight(nullptr); }

    BaseGroupLandscapeGameWidget& table;
    Widget layer{"drag_layer"};                    // above both sides
    WidgetPointer<BaseElementImage> dragSource;    // hidden while its copy is dragged
    WidgetPointer<BaseElementImage> dragCopy;      // in the layer, which owns it
    bool isFlyingHome = false;
    ofPoint copyOrigin;
    ofPoint pressPoint;    // in the source
    WidgetPointer<BaseElementImage> highlightTarget;
    WidgetPointer<BaseElementImage> selected;
    EffectorGroup effects;
    GhostOffer ghostOffer;
};
