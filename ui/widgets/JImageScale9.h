#pragma once

#include "ui/widgets/JImage.h"

// "ImageScale9": a frame of any size; the outer thirds of the picture keep theirs.
class JImageScale9 : public JImage
{
public:
    using JImage::JImage;
    void drawContent() override;
    static ofRectangle sliceRect(const ofRectangle& rect, int slice, float cornerWidth, float cornerHeight);
};

void drawNinePatch(const ImageRegion& region, const ofRectangle& rect);    // which has room for the corners
