#pragma once

#include "ui/widgets/JImage.h"
#include "ui/widgets/ProgressBar.h"

// "RadialProgressBarWidget": its picture as a pie, clockwise from the top.
class RadialProgressBarWidget : public JImage, public ProgressBar
{
public:
    using JImage::JImage;
    void drawContent() override;
};
