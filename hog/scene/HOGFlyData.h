#pragma once

#include "ui/Widget.h"
#include "ui/WidgetPointer.h"

// The way of a thing from where it was found to its place in the task. Points are those of the screen in
// "e_fly_item_start", and of the widget it flew in in "e_fly_item_finish".
struct HOGFlyData
{
    ofPoint destination;
    ofPoint start;
    WidgetPointer<Widget> source;               // the layer
    WidgetPointer<Widget> destinationWidget;    // the task's item
};
