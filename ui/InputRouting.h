#pragma once

#include "core/Geometry.h"
#include "ui/WidgetPointer.h"

#include <map>

class Widget;

using TouchMap = std::map<int, ofPoint>;    // touch number to point

// Hands pointer input down to the children of a widget, topmost first, and remembers which of them took the press.
// Points arrive in the coordinates of the owner's parent.
class InputRouting
{
public:
    explicit InputRouting(Widget& owner) : owner(owner) {}

    bool press(const ofPoint& point);
    bool drag(const ofPoint& point);
    bool release(const ofPoint& point);
    void cancel(const ofPoint& point);
    bool hover(const ofPoint& point);
    bool scroll(const ofPoint& delta);

    bool pressAll(const TouchMap& touches);
    void dragAll(const TouchMap& touches);
    void releaseAll(const TouchMap& touches);
    void cancelAll(const TouchMap& touches);

    Widget* getCapturedChild() const { return captured.get(); }
    void releaseCapture() { captured = nullptr; }
    TouchMap toLocal(const TouchMap& touches) const;    // in the owner's own coordinates

private:
    // Offers input to the visible children from the top down until one takes it; that one is captured when asked.
    template <class Offer> bool offerToChildren(bool capture, Offer offer);
    Widget* takeCapturedChild();

    Widget& owner;
    WidgetPointer<Widget> captured;
};
