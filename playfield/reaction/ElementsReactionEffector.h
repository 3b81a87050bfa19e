#pragma once

#include "core/Geometry.h"
#include "ui/WidgetPointer.h"
#include "ui/animation/Effector.h"

class Widget;

// Two elements meet in the middle of a rectangle of their parent.
class ElementsReactionEffector : public Effector
{
public:
    ElementsReactionEffector(double duration, const ofRectangle& target, Widget* first, Widget* second);
    void apply(float t) override;

private:
    struct Flight
    {
        WidgetPointer<Widget> widget;
        ofPoint start;    // of its centre
    };
    Flight flights[2];
    ofPoint meetingPoint;
    bool started = false;
};
