#pragma once

#include "ui/WidgetPointer.h"
#include "ui/animation/Effector.h"

class Widget;

// How one screen takes the place of another. Registered by name: "none", "crossfade", "crossfade2", "crossfade_planet".
class LayoutSwitchAnimation : public Effector
{
public:
    using Effector::Effector;

    WidgetPointer<Widget> fromWidget;    // the one that goes
    WidgetPointer<Widget> toWidget;      // drawn above it
};

void registerLayoutSwitchAnimations();
