#pragma once

#include "ui/Affine2D.h"

// Where a widget stands in its parent, how it is turned and scaled, and the matrix that follows from it.
class WidgetTransform
{
public:
    const ofPoint& getPosition() const { return position; }
    const ofPoint& getScale() const { return scale; }    // x and y factors, z 0
    float getRotation() const { return rotation; }       // degrees, clockwise on screen
    const ofPoint& getPivot() const { return pivot; }    // the local point about which it turns and scales

    void setPosition(const ofPoint& value);
    void setScale(const ofPoint& value);
    void setRotation(float degrees);        // as given; see normalizeAngle
    void setPivot(const ofPoint& value);    // z -1: the pivot follows the widget's centre

    bool hasDefaultPivot() const { return pivot.z == -1; }
    const Affine2D& getMatrix() const;    // from the widget's coordinates to its parent's; kept until something changes
    void applyToDrawing() const;          // to what is drawn from now on

private:
    bool onlyMoves() const { return rotation == 0 && scale.x == 1 && scale.y == 1; }

    ofPoint position;
    ofPoint scale = {1, 1, 0};
    float rotation = 0;
    ofPoint pivot = {0, 0, -1};
    mutable Affine2D matrix;
    mutable bool changed = true;
};
