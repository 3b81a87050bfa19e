#pragma once

#include "core/Geometry.h"
#include "media/graphic/Graphic.h"

namespace graphic
{

using Modifier = float (*)(float p);    // easing; null: linear

namespace modifiers
{
float SinDiminish(float p);    // fast start, soft end
float SinExpand(float p);      // soft start, fast end
float FullArc(float p);        // soft at both ends
}

// Changes a graphic between the seconds `start` and `end` of its own clock, which begins when it is added. At the end
// it applies its last state and is over; an endless one goes on.
class Effector
{
public:
    explicit Effector(float start = 0, float end = 0, bool endless = false);
    virtual ~Effector() = default;
    virtual void setTarget(Graphic* graphic);
    virtual void update(float seconds);
    virtual void step();
    virtual void apply() {}
    virtual void onStart() {}    // before the first apply
    virtual void onFinish() {}
    virtual bool isFinished() const;
    bool hasStarted() const;
    virtual Effector* clone() const;

    float start, end, clock = 0, speed = 1;
    bool endless, running = true, started = false, ownedByGraphic = true;
    Graphic* target = nullptr;

protected:
    float getPart() const;    // of the window that has passed; an empty window: 1
};

class EffectorWithTimeModifier : public Effector
{
public:
    EffectorWithTimeModifier(float start, float end, bool endless, Modifier modifier = nullptr);
    float getProgress() const;    // the part that has passed, eased

private:
    Modifier modifier;
};

class MoveEffector : public EffectorWithTimeModifier
{
public:
    MoveEffector(float start, float end, bool endless, float fromX, float fromY, float toX, float toY,
                 Modifier modifier = nullptr);
    void apply() override;
    Effector* clone() const override;

private:
    ofPoint from, to;
};

class ScaleEffector : public EffectorWithTimeModifier
{
public:
    // axis: 0 x, 1 y, 2 both
    ScaleEffector(float start, float end, bool endless, float from, float to, int axis, Modifier modifier = nullptr);
    void apply() override;
    Effector* clone() const override;

private:
    float from, to;
    int axis;
};

class RotateEffector : public EffectorWithTimeModifier
{
public:
    RotateEffector(float start, float end, bool endless, float from, float to, Modifier modifier = nullptr);
    void apply() override;
    Effector* clone() const override;

private:
    float from, to;
};

class AlphaEffector : public Effector
{
public:
    AlphaEffector(float start, float end, bool endless, float from, float to);
    void apply() override;
    Effector* clone() const override;

private:
    float from, to;
};

// Shakes the graphic less and less.
class ShakeEffector : public Effector
{
public:
    ShakeEffector(float start, float end, bool endless, const ofPoint& amplitude, const ofPoint& frequency);
    ShakeEffector(float start, float end, bool endless, float angle);    // turns it to and fro
    void apply() override;
    Effector* clone() const override;

private:
    ofPoint amplitude, frequency;
    float angle = 0;
};

// Squashes and stretches it in turn, less and less.
class JellyEffector : public Effector
{
public:
    JellyEffector(float start, float end, bool endless, float amplitude = 0.15f);
    void apply() override;
    Effector* clone() const override;

private:
    float amplitude;
};

// Squashes it against a wall beside the point (x, y).
class PressAgainstWallEffector : public Effector
{
public:
    // side: 1 left, 2 right, 3 below, 4 above. The wall stands `wallFactor` times half the graphic's size away.
    PressAgainstWallEffector(float start, float end, bool endless, float x, float y, int side, float compression,
                             bool reversed, float wallFactor, float stopProgress);
    void onStart() override;
    void apply() override;
    Effector* clone() const override;

private:
    ofPoint point, wall;
    int side;
    float compression;
    bool reversed;
    float wallFactor, stopProgress;
};

}
