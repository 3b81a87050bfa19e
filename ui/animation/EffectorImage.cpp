/*
 * Changes a widget's rotation, position or scale directly in update, without going through apply.
 * Nothing here sets `finished`, so a group keeps these effectors until they are removed. The speed
 * variants add a share for the elapsed time to the widget's current value; the sine variants
 * compute theirs from the active time.
 */
#include "ui/animation/EffectorImage.h"

#include "ui/widgets/JImage.h"

#include <cmath>

EffectorImage::EffectorImage(Widget* widget) : widget(widget) {}

EffectorImageRotateSpeed::EffectorImageRotateSpeed(Widget* widget, float degreesPerSecond)
    : EffectorImage(widget), speed(degreesPerSecond)
{
}

void EffectorImageRotateSpeed::update(double elapsedMs)
{
    if (!widget)
        return;
    const float turned = speed * static_cast<float>(elapsedMs / 1000);
    widget->transform.setRotation(normalizeAngle(widget->transform.getRotation() + turned));
}

EffectorImageRotateSin::EffectorImageRotateSin(const ofPoint& pivot, Widget* widget, float speed, float amp)
    : EffectorImage(widget), pivot(pivot), speed(speed), amp(amp)
{
}

void EffectorImageRotateSin::update(double elapsedMs)
{
    // Time runs on while the widget is hidden, so on its return the swing takes up the phase it
    // would have reached.
    EffectorImage::update(elapsedMs);
    if (!widget || !widget->isVisible())
        return;
    if (pivot.x >= 0 && pivot.y >= 0)
        widget->transform.setPivot(pivot);
    // Taken once, at the first visible update; reading it each frame would add every swing to the
    // one before.
    if (!restAngle)
        restAngle = widget->transform.getRotation();
    // With speed 1 and amp 10 the offset is 10 degrees after 0.5 s, 0 after 1 s and -10 after 1.5
    // s.
    const float swing = amp * std::sin(speed * pi * static_cast<float>(getActiveTime() / 1000));
    widget->transform.setRotation(normalizeAngle(*restAngle + swing));
}

EffectorImageMoveSpeed::EffectorImageMoveSpeed(const ofPoint& unitsPerSecond, Widget* widget)
    : EffectorImage(widget), velocity(unitsPerSecond)
{
}

void EffectorImageMoveSpeed::update(double elapsedMs)
{
    if (widget)
        widget->setPosition(rectPosition(widget->getRect()) + velocity * static_cast<float>(elapsedMs / 1000));
}

EffectorImageScaleSpeed::EffectorImageScaleSpeed(JImage* image, float unitsPerSecond) : EffectorImage(image)
{
    const ScalingImage* picture = image ? image->getImage() : nullptr;
    // Scale per second: 20 units on a picture 200 wide make 0.1. Without a picture or width the
    // rate stays 0.
    if (picture && picture->getWidth() > 0)
        rate = unitsPerSecond / picture->getWidth();
}

void EffectorImageScaleSpeed::update(double elapsedMs)
{
    if (widget)
        widget->setScale(widget->transform.getScale().x + rate * static_cast<float>(elapsedMs / 1000));
}

void EffectorImageScaleSin::update(double elapsedMs)
{
    EffectorImage::update(elapsedMs);
    // Swings about 1, not about the scale the widget had before.
    if (widget)
        widget->setScale(1 + amp * std::sin(speed * pi * static_cast<float>(getActiveTime() / 1000)));
}
