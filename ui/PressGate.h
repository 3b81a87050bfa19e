#pragma once

#include "core/Geometry.h"
#include "ui/WidgetPointer.h"

// An impatient hand presses once more, and by then something else may lie under the pointer. So presses that follow
// each other at one place count as one, unless they reach the same thing and it is there to be pressed again: whatever
// is no button is, and of the buttons those with the property "press_again", as arrows and letters.
class PressGate
{
public:
    bool press(Widget* target, const ofPoint& point);    // whether somebody took it; null: nobody listens now
    void letGo(const ofPoint& point);                    // whoever is pressed hears that nothing comes of it
    void release() { target = nullptr; }
    Widget* getTarget() const { return target.get(); }    // that got the press: the rest of it goes there, too
    void update(double elapsedMs) { msSincePress += elapsedMs; }

private:
    WidgetPointer<Widget> target;
    WidgetPointer<Widget> taker;    // somewhere below it; null: nobody
    ofPoint place;
    double msSincePress = 1e9;
};
