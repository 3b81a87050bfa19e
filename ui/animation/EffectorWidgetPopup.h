#pragma once

#include "ui/animation/EffectorGroup.h"
#include "ui/animation/EffectorWidget.h"

class ActionScale;
class EffectorWidgetAlpha;

// "EfxPopup": fades in while it grows from half its size. Set duration and modifier before the target. Never tells a
// delegate that it has finished: ask isFinished.
class EffectorWidgetPopup : public EffectorWidget
{
public:
    EffectorWidgetPopup();

    void update(double elapsedMs) override;
    bool isFinished() const override;
    void setTarget(Widget* widget) override;
    void reverse() override;

private:
    EffectorGroup parts;
    EffectorWidgetAlpha* alphaPart;    // in the group until they have finished
    ActionScale* scalePart;
};
