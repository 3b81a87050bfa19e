#pragma once

#include "ui/WidgetPointer.h"

#include <cstdint>

// Gets a widget ready while what stands before it goes on moving: its layout files are read a few milliseconds in each
// frame, and its pictures are decoded beside the game.
class Preparation
{
public:
    void start(Widget* widget);
    void stop() { queue.clear(); }
    bool advance();    // once in each frame; whether the widget is ready

private:
    LoadQueue queue;
    int64_t startTime = 0;
};

void loadAhead(LoadQueue& queue);    // for a few milliseconds
