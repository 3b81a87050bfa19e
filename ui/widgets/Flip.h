#pragma once

#include "core/Geometry.h"

// Something that can be shown mirrored.
class Flip
{
public:
    virtual ~Flip() = default;
    bool getFlipX() const { return flipX; }
    bool getFlipY() const { return flipY; }
    virtual void setFlip(bool x, bool y)
    {
        flipX = x;
        flipY = y;
    }
    virtual void setFlipX(bool flip) { flipX = flip; }
    virtual void setFlipY(bool flip) { flipY = flip; }

    // A mirrored source has a size below 0: see ScalingImage::drawSubsection.
    ofRectangle flipRectangle(ofRectangle rect) const
    {
        if (flipX)
            rect = {rect.x + rect.width, rect.y, -rect.width, rect.height};
        if (flipY)
            rect = {rect.x, rect.y + rect.height, rect.width, -rect.height};
        return rect;
    }

protected:
    bool flipX = false;
    bool flipY = false;
};
