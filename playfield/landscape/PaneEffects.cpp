#include "playfield/landscape/PaneEffects.h"

#include "ui/Widget.h"
#include "ui/animation/WidgetEffectors.h"

std::unique_ptr<Effector> setVisibleEffect(Widget* widget, bool visible, double delay)
{
    auto effect = std::make_unique<EffectorWidgetSetVisible>(visible);
    effect->setTarget(widget);
    effect->delay = delay;
    return effect;
}

std::unique_ptr<Effector> fadeEffect(Widget* widget, float from, float to, double duration)
{
    return std::make_unique<EffectorWidgetAlpha>(widget, 0, static_cast<float>(duration / 1000), from, to);
}

std::unique_ptr<Effector> rectangleEffect(Widget* widget, const ofRectangle& from, const ofRectangle& to,
                                          double duration)
{
    auto effect = std::make_unique<EffectorWidgetRectangle>();
    effect->setTarget(widget);
    effect->from = from;
    effect->to = to;
    effect->duration = duration;
    effect->modifier = easeSinDiminish;
    return effect;
}

ofRectangle collapse(const ofRectangle& rect)
{
    const ofPoint centre = rect.getCenter();
    return {centre.x, centre.y, 0, 0};
}
