#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/DynamicImage.h"

// "BkgImage": covers the whole window, also beside the design.
class BkgImage : public DynamicImage, public EventListener
{
public:
    using DynamicImage::DynamicImage;
    void willAppear() override;
    void setImage(ScalingImage* image) override;
    bool onEvent(const Event& event) override;    // "event_screen_resized"

private:
    void fitToScreen();
};
