#pragma once

#include "core/Geometry.h"

// A mapping of the plane: (x, y) goes to (a x + c y + tx, b x + d y + ty).
struct Affine2D
{
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    ofPoint transformPoint(const ofPoint& point) const;          // z becomes 0
    ofRectangle transformRect(const ofRectangle& rect) const;    // the box around the four mapped corners
    Affine2D invert() const;                                     // not numbers when something is scaled to 0
    Affine2D followedBy(const Affine2D& parent) const;           // first this mapping, then the parent's
    Affine2D translate(float x, float y) const;                  // first moves, then maps
    Affine2D rotate(float radians) const;                        // first rotates, then maps
    Affine2D scale(float x, float y) const;                      // first scales, then maps
    ofMatrix4x4 toMatrix4x4() const;
    bool operator==(const Affine2D&) const = default;
};
