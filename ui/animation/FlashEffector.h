#pragma once

#include "core/Geometry.h"
#include "ui/animation/Effector.h"

// White light that fades: over a rectangle, or, while all its values are below 0, over the whole window.
class FlashEffector : public Effector
{
public:
    explicit FlashEffector(double duration, const ofRectangle& rect = {-1, -1, -1, -1});

    void apply(float t) override;
    void draw() override;

private:
    float progress = 0;
    ofRectangle rect;
};
