#pragma once

#include "ui/widgets/JImage.h"

// "CrossOut": a line through the price that it lies in, as long as this is.
class CrossOut : public JImage
{
public:
    using JImage::JImage;
    void update(double elapsedMs) override;
};
