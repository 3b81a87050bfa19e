#pragma once

#include "hog/scene/HOGFlyData.h"
#include "ui/animation/EffectorChain.h"

#include <memory>
#include <vector>

// One flight: a burst of sparks, the thing grows, then it sweeps through the screen to its item and leaves a trail.
class HOGItemSplineMover
{
public:
    ~HOGItemSplineMover();
    void start(const HOGFlyData& flight, Widget& controller);    // in whose coordinates it flies
    void update(double elapsedMs);
    void finish();    // what flew is gone

    static std::vector<ofPoint> buildPath(const ofPoint& start, const ofPoint& destination, const ofRectangle& area);

    HOGFlyData data;
    bool done = false;

private:
    Widget* takePicture();
    void addTimeline(Widget& controller, Widget& slot, Widget& trail);

    std::unique_ptr<Widget> container;    // in the controller
    WidgetPointer<Widget> layer;          // when it flies itself
    EffectorChain timeline;
};
