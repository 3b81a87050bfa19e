#pragma once

#include "core/Geometry.h"
#include "ui/WidgetPointer.h"
#include "ui/animation/Effector.h"

#include <optional>

class JImage;
class Widget;

// Endless movements that screens give their pictures; made in code, kept in an EffectorGroup.
class EffectorImage : public Effector
{
public:
    explicit EffectorImage(Widget* widget = nullptr);

    WidgetPointer<Widget> widget;
};

class EffectorImageRotateSpeed : public EffectorImage
{
public:
    EffectorImageRotateSpeed(Widget* widget, float degreesPerSecond);
    void update(double elapsedMs) override;

    float speed;
};

// Swings about the widget's own rotation; stands still while the widget is hidden.
class EffectorImageRotateSin : public EffectorImage
{
public:
    EffectorImageRotateSin(const ofPoint& pivot, Widget* widget, float speed, float amp);    // a pivot below 0: its own
    void update(double elapsedMs) override;

    ofPoint pivot;
    float speed;    // half swings a second
    float amp;      // degrees

private:
    std::optional<float> restAngle;
};

class EffectorImageMoveSpeed : public EffectorImage
{
public:
    EffectorImageMoveSpeed(const ofPoint& unitsPerSecond, Widget* widget);
    void update(double elapsedMs) override;

    ofPoint velocity;
};

class EffectorImageScaleSpeed : public EffectorImage
{
public:
    EffectorImageScaleSpeed(JImage* image, float unitsPerSecond);    // growth of its width
    void update(double elapsedMs) override;

    float rate = 0;
};

class EffectorImageScaleSin : public EffectorImage
{
public:
    using EffectorImage::EffectorImage;
    void update(double elapsedMs) override;

    float speed = 0;
    float amp = 0;
};
