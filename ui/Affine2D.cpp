/*
 * Two-dimensional transforms, kept as six numbers: x becomes a * x + c * y + tx, and y becomes b *
 * x + d * y + ty. The methods return new values and leave the object as it was, so their results
 * have to be used.
 */
#include "ui/Affine2D.h"

#include <algorithm>
#include <cmath>

ofPoint Affine2D::transformPoint(const ofPoint& point) const
{
    return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty, 0};
}

// Gives the upright box around the four moved corners, so a turned rectangle grows: a square of 10
// turned by 45 degrees gives about 14.1 each way.
ofRectangle Affine2D::transformRect(const ofRectangle& rect) const
{
    const float right = rect.x + rect.width;
    const float bottom = rect.y + rect.height;
    const ofPoint corners[] = {transformPoint({rect.x, rect.y}), transformPoint({right, rect.y}),
                               transformPoint({rect.x, bottom}), transformPoint({right, bottom})};
    ofPoint low = corners[0];
    ofPoint high = corners[0];
    for (const ofPoint& corner : corners)
    {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Needs a * d - c * b other than 0, so a scale of 0 has no inverse. Doubling with tx 10 gives a
// factor of 0.5 and tx -5.
Affine2D Affine2D::invert() const
{
    const float k = 1 / (a * d - c * b);
    return {d * k, -b * k, -c * k, a * k, k * (ty * c - tx * d), k * (tx * b - ty * a)};
}

// The point goes through this transform first and through the parent after it; swapping the two
// gives another result.
Affine2D Affine2D::followedBy(const Affine2D& parent) const
{
    const Affine2D& p = parent;
    return {p.a * a + p.c * b, p.b * a + p.d * b,          p.a * c + p.c * d,
            p.b * c + p.d * d, p.a * tx + p.c * ty + p.tx, p.b * tx + p.d * ty + p.ty};
}

// Moves before the transform applies, in its own units: with a scale of 2 and tx 10, a step of 3
// gives tx 16. The same order holds for rotate and scale, which therefore keep tx and ty.
Affine2D Affine2D::translate(float x, float y) const
{
    return {a, b, c, d, a * x + c * y + tx, b * x + d * y + ty};
}

Affine2D Affine2D::rotate(float radians) const
{
    const float s = std::sin(radians);
    const float k = std::cos(radians);
    return {a * k + c * s, b * k + d * s, c * k - a * s, d * k - b * s, tx, ty};
}

Affine2D Affine2D::scale(float x, float y) const
{
    return {a * x, b * x, c * y, d * y, tx, ty};
}

ofMatrix4x4 Affine2D::toMatrix4x4() const
{
    ofMatrix4x4 matrix;
    matrix.m[0] = a;
    matrix.m[1] = b;
    matrix.m[4] = c;
    matrix.m[5] = d;
    // The offsets lie in the fourth group of four, as in OpenGL's column order.
    matrix.m[12] = tx;
    matrix.m[13] = ty;
    return matrix;
}
