#include "ui/LayoutSwitchAnimation.h"

#include "ui/Layout.h"
#include "ui/animation/AnimationController.h"

#include <utility>

namespace
{

class LayoutSwitchAnimationInstant : public LayoutSwitchAnimation
{
public:
    LayoutSwitchAnimationInstant() { finished = true; }
};

// The new screen appears above the old one.
class LayoutSwitchAnimationCrossFade : public LayoutSwitchAnimation
{
public:
    explicit LayoutSwitchAnimationCrossFade(double duration = 500) : LayoutSwitchAnimation(duration) {}

    void apply(float t) override
    {
        if (toWidget)
            toWidget->setAlpha(t);
        finished = endsNow();
    }

    void onFinished() override
    {
        for (const auto& widget : {fromWidget, toWidget})
            if (widget)
                widget->setAlpha(1);
    }
};

// The old screen goes while the new one comes.
class LayoutSwitchAnimationCrossFade2 : public LayoutSwitchAnimationCrossFade
{
public:
    using LayoutSwitchAnimationCrossFade::LayoutSwitchAnimationCrossFade;

    void apply(float t) override
    {
        if (fromWidget)
            fromWidget->setAlpha(1 - t);
        LayoutSwitchAnimationCrossFade::apply(t);
    }
};

// From the planet: the playing screen also plays its own entrance.
class LayoutSwitchAnimationCrossFadePlanet : public LayoutSwitchAnimationCrossFade2
{
public:
    LayoutSwitchAnimationCrossFadePlanet() : LayoutSwitchAnimationCrossFade2(100) {}

    void apply(float t) override
    {
        if (!std::exchange(entranceStarted, true))
            startEntrance();
        LayoutSwitchAnimationCrossFade2::apply(t);
    }

    void onFinished() override
    {
        LayoutSwitchAnimationCrossFade2::onFinished();
        entranceStarted = false;
    }

private:
    void startEntrance()
    {
        Layout* layout = dynamic_cast<Layout*>(toWidget.get());
        if (!layout || layout->layoutId != "Groups")
            return;
        if (AnimationController* entrance = layout->findChildOf<AnimationController>("show_scene"))
            entrance->play(true);
    }

    bool entranceStarted = false;
};

}

void registerLayoutSwitchAnimations()
{
    registerFactory<LayoutSwitchAnimationInstant>("none");
    registerFactory<LayoutSwitchAnimationCrossFade>("crossfade");
    registerFactory<LayoutSwitchAnimationCrossFade2>("crossfade2");
    registerFactory<LayoutSwitchAnimationCrossFadePlanet>("crossfade_planet");
}
