#pragma once

#include "ui/Widget.h"

#include <vector>

// "GalleryWidget": a row of widgets, one of them in the middle at its full size; the others shrink and fade with their
// distance. It is dragged, flung, turned with the wheel or brought to an item by a tap, comes to rest on an item, and
// opens there again the next time. Pictures in an item that are named "rays" or "rays_down" shine in the middle only.
class GalleryWidget : public Widget
{
public:
    explicit GalleryWidget(const std::string& name = "") : Widget(name) {}

    void layoutItems();
    void rebuildItems();    // from the visible children; replaceable ones take random places

    int getSelectedIndex() const;    // of the item in the middle; -1 when there is none
    int getItemCount() const { return static_cast<int>(items.size()); }
    void scrollNext();
    void scrollPrev();
    void scrollToItem(const Widget* item);

    void removeChild(Widget* child) override;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void draw() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    bool mouseScrolled(const ofPoint& delta) override;
    void layoutChildren() override;
    void update(double elapsedMs) override;

protected:
    virtual int chooseRandomPlace(int count) const;    // among so many items; never the first one's

    float getMaximumScroll() const;
    float getScroll() const { return scrollOffset + dragOffset; }    // 0: the first item is in the middle

private:
    std::string getSettingName() const;
    void scrollTo(int index);
    void endDrag();
    Widget* findItemAt(const ofPoint& point) const;
    void followDrag(double elapsedMs);
    void glide(double elapsedMs);
    float ease(float target, float strength, double elapsedMs);

    struct DrawnItem
    {
        Widget* widget;
        float weight;    // 1 in the middle
    };
    std::vector<DrawnItem> drawList;    // those near enough to be seen, the one in the middle last
    std::vector<Widget*> items;         // children, from left to right

    float itemDistance = -1;
    float itemWidth = -1;    // -1: its own
    float itemHeight = -1;

    float scrollOffset = 0;
    float dragOffset = 0;    // of the drag under way
    bool dragging = false;
    ofPoint pressPoint, lastPoint, framePoint;
    float velocity = 0;    // units in a sixtieth of a second
    float wheelVelocity = 0;
    float wheelStrength = 1;
    bool animating = false;
    float targetOffset = 0;
};
