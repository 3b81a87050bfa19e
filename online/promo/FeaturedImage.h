#pragma once

#include "online/promo/FeaturedManager.h"
#include "online/promo/OutsidePicture.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JImage.h"

// "FeaturedImage": the banners of the game server, one after the other. Each slides in from the left, pulses, and goes.
class FeaturedImage : public Widget
{
public:
    explicit FeaturedImage(const std::string& name = "");

    void willAppear() override;
    bool touchDown(const ofPoint& point) override;
    bool touchUp(const ofPoint& point) override;
    void update(double elapsedMs) override;

private:
    enum State
    {
        Inactive,
        Wait,
        Load,
        SlideIn,
        Rest,
        Pulse,
        RestAgain,
        SlideOut
    };
    void enter(State next);
    void loadNextBanner();
    bool isShowing() const { return !banner.id.empty() && image->getImage(); }
    void slide(bool in);
    void pulse();

    FeaturedBanner banner;
    JImage* image;    // a child
    OutsidePicture picture;
    State state = Inactive;
    double elapsed = 0;    // in this state, milliseconds
    bool pressed = false;
    bool clicked = false;
    EffectorGroup effectors;
};

float easeSinePulse(float t);
float easeBounceSoft(float t);    // there at once, then swings a little
