#pragma once

#include "core/Geometry.h"

#include <string>

struct Monitor
{
    ofRectangle whole;          // of no width without a display
    ofRectangle free;           // what panels and a title bar leave
    bool hasManager = false;    // somebody places the windows
};

Monitor findMonitor();                        // the one that the pointer is on
Monitor findMonitor(const ofPoint& place);    // in pixels of the whole desktop

// The window of a program that runs already; false when this display has none of the title.
bool bringToFront(const std::string& title);
