#pragma once

#include "core/EventDispatcher.h"
#include "media/ImageManager.h"
#include "ui/Widget.h"

// "ScrollView": a list that can be dragged, flung and turned with the wheel. Its children live in an inner widget and
// are stacked in a column, or with scroll="hor" in a row. "event_scrollview_content_changed" stacks them again. The
// message "q_scroll_to_element" {"scrollID": its name, "itemID": a child's name} shows a child when the view appears.
class ScrollView : public Widget, public EventListener
{
public:
    enum SliderMode
    {
        SliderAuto,    // while it scrolls
        SliderNone,
        SliderAlways
    };

    explicit ScrollView(const std::string& name = "");

    void drawSlider();
    void drawArrows();    // a blinking hint that there is more below, until the player has scrolled
    virtual void removeAllChildren();
    void scrollToChild(Widget* item);
    void scrollToStart();    // at once

    void addChild(Widget* child, int z = 100, bool resort = true) override;
    void removeChild(Widget* child) override;
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void drawContent() override;
    bool touchDown(const ofPoint& point) override;
    bool touchMoved(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void touchCancelled(const ofPoint& point) override;
    bool mouseMoved(const ofPoint& point) override;
    bool mouseScrolled(const ofPoint& delta) override;
    Widget* findChild(std::string_view name, bool recursive = false) override;
    void setButtonDelegate(JButtonDelegate* delegate, bool recursive) override;
    const WidgetList& getChildren() const override;
    WidgetList& getChildren() override;
    bool fitToChildren(bool visibleOnly) override;
    void loadResources(bool asynchronous) override;
    void unloadResources() override;
    void layoutChildren() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

    int yOffset = 0;    // room before the first item
    int xOffset = 0;
    float arrowOffset = 0;    // from the middle
    bool vertical = true;
    bool horizontal = true;
    bool autoLayout = true;
    bool clip = false;           // items are cut at the edges; else they shrink and fade
    bool forceBorder = false;    // cannot be pulled past its ends
    SliderMode sliderMode = SliderAuto;

protected:
    Widget* content;    // holds the items, which the view gives as its children
    bool contentChanged = false;

private:
    void takePendingRequest();
    void drag(const ofPoint& point);
    void letGoOfItem();
    void glide(double elapsedMs);
    void drawShrinking(Widget& item);
    void updateSlider(double elapsedMs);
    bool isAtEnd() const;

    ofPoint velocity;
    bool dragging = false;
    bool itemHasTouch = false;
    ofPoint lastTouch;
    float dragLength = 0;
    ofPoint lastStep;    // of the drag, and how long it took
    double lastStepMs = 0;
    double sinceLastStep = 0;

    struct Picture
    {
        std::string path;
        HeldImage image;    // while on screen
    };
    Picture slider;
    Picture arrow;
    ofPoint sliderPosition;
    double sliderTimer = 0;
    double arrowTimer = 0;
    bool arrowsShown = true;
    bool scrolled = false;    // by the player
};
