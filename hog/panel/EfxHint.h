#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"
#include "ui/animation/EffectorChain.h"

class HOGImageLayer;

// Sparks that fly from the hint button to a thing in the picture, which then glows. Goes by itself.
class EfxHint : public Widget, public EventListener
{
public:
    explicit EfxHint(HOGImageLayer& target);
    const HOGImageLayer* getTarget() const { return target.get(); }

    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    ofPoint findStart(const ofPoint& fallback);
    void reachTarget();

    WidgetPointer<HOGImageLayer> target;
    WidgetPointer<Widget> scene;    // in which the target lies, unless it is found meanwhile
    EffectorChain flight;
};
