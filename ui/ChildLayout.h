#pragma once

#include "core/Geometry.h"

class Widget;

// Places the visible children that have an anchor. Those at one side stand in a row, or in a column without horizontal
// flow; across the flow each is placed by itself.
void arrangeChildren(Widget& parent);
ofPoint measureFlow(const Widget& parent);    // the length of that row or column, and 0 across

// Where an anchor puts a rectangle that has the room for itself.
ofPoint placeAlone(const ofRectangle& rect, int anchor, float width, float height);
