#pragma once

#include "core/Geometry.h"
#include "ui/animation/EffectorWidget.h"

#include <vector>

// "EfxVisible"
class EffectorWidgetSetVisible : public EffectorWidget
{
public:
    explicit EffectorWidgetSetVisible(bool visible = true) : visible(visible) {}
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    bool visible;
};

// "EfxAlpha"
class EffectorWidgetAlpha : public EffectorWidget
{
public:
    EffectorWidgetAlpha() = default;
    EffectorWidgetAlpha(Widget* widget, float delaySeconds, float durationSeconds, float from, float to);
    void apply(float t) override;
    void reverse() override;
    bool deserialize(const TiXmlElement* element) override;

    float from = 0;
    float to = 1;
};

// "EfxAlphaAmp": dips and comes back.
class EffectorWidgetAlphaAmp : public EffectorWidgetAlpha
{
public:
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    float amp = 0;
};

// "EfxMove". The letters of `mode`: f starts at `from`, t ends at `to`, o takes `to` as a way from the start, x and y
// move along that axis alone. What is not given is where the widget stands when the move begins.
class EffectorWidgetMove : public EffectorWidget
{
public:
    EffectorWidgetMove();
    // From where the widget stands now. Seconds; no modifier: linear.
    static std::unique_ptr<EffectorWidgetMove> createMoveTo(Widget* widget, const ofPoint& destination,
                                                            float delaySeconds, float durationSeconds,
                                                            EffectorModifier modifier = nullptr);
    static std::unique_ptr<EffectorWidgetMove> createMoveBy(Widget* widget, const ofPoint& offset, float delaySeconds,
                                                            float durationSeconds, EffectorModifier modifier = nullptr);
    void apply(float t) override;
    void reset() override;
    void reverse() override;
    bool deserialize(const TiXmlElement* element) override;

    ofPoint from;
    ofPoint to;
    std::string mode = "ft";

private:
    void start();
    bool needsInit = true;
    ofPoint begin;    // of this run
    ofPoint end;
};

// "move_left": comes in from beyond the left edge of the screen to where the widget stands.
class EffectorWidgetMoveLeft : public EffectorWidgetMove
{
public:
    void setTarget(Widget* widget) override;
};

class EffectorWidgetMoveTop : public EffectorWidgetMove    // from above
{
public:
    void setTarget(Widget* widget) override;
};

class EffectorWidgetMoveBottom : public EffectorWidgetMove    // "move_up": from below
{
public:
    void setTarget(Widget* widget) override;
};

class EffectorWidgetRectangle : public EffectorWidget
{
public:
    EffectorWidgetRectangle();
    void apply(float t) override;
    void reverse() override;

    ofRectangle from;
    ofRectangle to;
};

// Moves along a smooth path through points.
class EffectorWidgetSplineMove : public EffectorWidget
{
public:
    void apply(float t) override;

    std::vector<ofPoint> points;
};

// "EfxMoveSin": swings about where the widget stood. Ends back there once speed x seconds has passed a limit above 0.
class EffectorWidgetMoveSin : public EffectorWidget
{
public:
    EffectorWidgetMoveSin() = default;
    EffectorWidgetMoveSin(Widget* widget, const ofPoint& speed, const ofPoint& amp, const ofPoint& limit);
    void update(double elapsedMs) override;
    bool deserialize(const TiXmlElement* element) override;

    ofPoint speed;    // half swings a second
    ofPoint amp;
    ofPoint centre = {-1, -1, -1};    // z below 0: taken from the widget
    ofPoint limit;
};

// "EfxRotateSin"
class EffectorWidgetRotateSin : public EffectorWidget
{
public:
    void update(double elapsedMs) override;
    bool deserialize(const TiXmlElement* element) override;

    float speed = 0;
    float amp = 0;
    float original = 0;
    float phase = 0;
};

// "EfxScale": scales the widget's rectangle about its centre.
class EffectorWidgetScale : public EffectorWidget
{
public:
    EffectorWidgetScale();
    void apply(float t) override;
    void reverse() override;
    bool deserialize(const TiXmlElement* element) override;

    float from = 1;
    float to = 1;
    ofRectangle base;    // no width: taken from the widget
};

// "EfxScaleAmp": shrinks and comes back.
class EffectorWidgetScaleAmp : public EffectorWidgetScale
{
public:
    void apply(float t) override;
    bool deserialize(const TiXmlElement* element) override;

    float amp = 0;
};
