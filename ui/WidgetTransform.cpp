/*
 * Turns position, scale, rotation and pivot into a matrix, rebuilt on demand after a setter has
 * seen a real change, and applies the same placement to drawing in units of the screen's content
 * scale.
 */
#include "ui/WidgetTransform.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

void WidgetTransform::setPosition(const ofPoint& value)
{
    changed |= !(position == value);
    position = value;
}

void WidgetTransform::setScale(const ofPoint& value)
{
    changed |= !(scale == value);
    scale = value;
}

void WidgetTransform::setRotation(float degrees)
{
    changed |= rotation != degrees;
    rotation = degrees;
}

void WidgetTransform::setPivot(const ofPoint& value)
{
    changed |= !(pivot == value);
    pivot = value;
}

const Affine2D& WidgetTransform::getMatrix() const
{
    if (!changed)
        return matrix;

    changed = false;
    matrix = Affine2D().translate(position.x, position.y);
    // Read from the last call backwards: the pivot moves to the origin, scaling and rotation
    // happen there, then it moves back. Without them the two pivot shifts would cancel out.
    if (!onlyMoves())
        matrix = matrix.translate(pivot.x, pivot.y)
                     .rotate(rotation * pi / 180)
                     .scale(scale.x, scale.y)
                     .translate(-pivot.x, -pivot.y);
    return matrix;
}

void WidgetTransform::applyToDrawing() const
{
    const float units = ScreenMetrics::instance().contentScale;
    if (onlyMoves())
    {
        if (position.x != 0 || position.y != 0)
            ofTranslate(position.x * units, position.y * units);
        return;
    }

    // A copy, so the cached matrix stays in layout units. Only the shift is a length; the other
    // factors need no conversion.
    Affine2D drawn = getMatrix();
    drawn.tx *= units;
    drawn.ty *= units;
    ofMultMatrix(drawn.toMatrix4x4());
}
