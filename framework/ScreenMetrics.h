#pragma once

#include "core/Geometry.h"
#include "core/Published.h"

// How design units, drawing units and window pixels relate.
struct ScreenMetrics
{
    static ScreenMetrics& instance() { return *Published<ScreenMetrics>::get(); }

    unsigned screenWidth = 0, screenHeight = 0;    // window pixels
    unsigned designWidth = 0, designHeight = 0;    // design units
    float contentScale = 1;                        // design units x this = drawing units; stays 1 on the desktop
    float fitScale = 1;                            // drawing units x this = window pixels
    unsigned offsetX = 0, offsetY = 0;             // letterbox, pixels

    void fit(unsigned width, unsigned height);    // into a window, as large as it fits and in the middle
    ofPoint toLogicalPoint(const ofPoint& point) const;
    ofRectangle toLogicalRect(const ofRectangle& rect) const;
    ofRectangle toScreenRect(const ofRectangle& rect) const;
    ofRectangle getDesignRect() const;    // what every screen fills, in design units
    ofRectangle getWindowRect() const;    // the same with what the window shows beside it

private:
    Published<ScreenMetrics> published{this};
};
