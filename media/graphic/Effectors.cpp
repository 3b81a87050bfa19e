/*
 * Changes a graphic's place, scale, rotation or alpha over a window of time. update moves the
 * clock, and step decides whether to wait, to apply the present state, or to apply the last one
 * and finish. Subclasses fill in apply, which writes to the target unchecked, so setTarget has to
 * come before the first step that applies.
 */
#include "media/graphic/Effectors.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace graphic
{

float modifiers::SinDiminish(float p)
{
    return std::sin(p * pi / 2);
}

float modifiers::SinExpand(float p)
{
    return 1 - std::cos(p * pi / 2);
}

float modifiers::FullArc(float p)
{
    return (1 - std::cos(p * pi)) / 2;
}

Effector::Effector(float start, float end, bool endless) : start(start), end(end), endless(endless) {}

void Effector::setTarget(Graphic* graphic)
{
    target = graphic;
}

void Effector::update(float seconds)
{
    clock += speed * seconds;
    step();
}

// Runs after each update and once when a graphic takes the effector, so a window from 0 shows its
// first state at once.
void Effector::step()
{
    const bool isOver = clock >= end && !endless;
    if (!running || (clock < start && !isOver))
        return;

    // Also when a long frame goes past the whole window.
    if (!std::exchange(started, true))
        onStart();
    if (!isOver)
        return apply();

    // Lands exactly on the end: in a window of 1 to 2 s, a clock of 2.3 would otherwise give a
    // part of 1.3.
    clock = end;
    apply();
    // Set before onFinish, so that the hook finds the effector finished and what it sets itself
    // stays.
    running = started = false;
    onFinish();
}

bool Effector::isFinished() const
{
    // One halted through running before its end does not count as finished.
    return !running && clock >= end && !endless;
}

bool Effector::hasStarted() const
{
    return started;
}

Effector* Effector::clone() const
{
    return new Effector(*this);
}

// Goes beyond 1 for an endless effector: a window of 0 to 2 s gives 1.5 at 3 s, so a linear move
// from 0 to 10 stands at 15.
float Effector::getPart() const
{
    return end > start ? (clock - start) / (end - start) : 1;
}

EffectorWithTimeModifier::EffectorWithTimeModifier(float start, float end, bool endless, Modifier modifier)
    : Effector(start, end, endless), modifier(modifier)
{
}

float EffectorWithTimeModifier::getProgress() const
{
    return modifier ? modifier(getPart()) : getPart();
}

MoveEffector::MoveEffector(float start, float end, bool endless, float fromX, float fromY, float toX, float toY,
                           Modifier modifier)
    : EffectorWithTimeModifier(start, end, endless, modifier), from{fromX, fromY}, to{toX, toY}
{
}

void MoveEffector::apply()
{
    target->setPosition(lerpPoint(from, to, getProgress()));
}

Effector* MoveEffector::clone() const
{
    return new MoveEffector(*this);
}

ScaleEffector::ScaleEffector(float start, float end, bool endless, float from, float to, int axis, Modifier modifier)
    : EffectorWithTimeModifier(start, end, endless, modifier), from(from), to(to), axis(axis)
{
}

void ScaleEffector::apply()
{
    const float scale = std::lerp(from, to, getProgress());
    if (axis == 0)
        target->setScaleX(scale);
    else if (axis == 1)
        target->setScaleY(scale);
    else
        target->setScale(scale);
}

Effector* ScaleEffector::clone() const
{
    return new ScaleEffector(*this);
}

RotateEffector::RotateEffector(float start, float end, bool endless, float from, float to, Modifier modifier)
    : EffectorWithTimeModifier(start, end, endless, modifier), from(from), to(to)
{
}

void RotateEffector::apply()
{
    target->setRotation(std::lerp(from, to, getProgress()));
}

Effector* RotateEffector::clone() const
{
    return new RotateEffector(*this);
}

AlphaEffector::AlphaEffector(float start, float end, bool endless, float from, float to)
    : Effector(start, end, endless), from(from), to(to)
{
}

void AlphaEffector::apply()
{
    // The cast cuts off the fraction: halfway from 0 to 255 is 127.
    target->setAlpha(static_cast<int>(std::lerp(from, to, getPart())));
}

Effector* AlphaEffector::clone() const
{
    return new AlphaEffector(*this);
}

ShakeEffector::ShakeEffector(float start, float end, bool endless, const ofPoint& amplitude, const ofPoint& frequency)
    : Effector(start, end, endless), amplitude(amplitude), frequency(frequency)
{
}

ShakeEffector::ShakeEffector(float start, float end, bool endless, float angle)
    : Effector(start, end, endless), angle(angle)
{
}

void ShakeEffector::apply()
{
    // Counts down from clock 0, not from start: a window of 1 to 2 s begins with 0.5 left. At the
    // end it is 0, and so are turn and offset.
    const float left = end > 0 ? 1 - clock / end : 0;
    // The turn makes two full swings as left falls from 1 to 0. The other kind moves only the
    // offset, so a MoveEffector can run beside it.
    if (angle != 0)
        target->setRotation(angle * left * std::sin(4 * pi * left));
    else
        target->setOffset({std::sin(left * frequency.x) * amplitude.x, std::sin(left * frequency.y) * amplitude.y});
}

Effector* ShakeEffector::clone() const
{
    return new ShakeEffector(*this);
}

JellyEffector::JellyEffector(float start, float end, bool endless, float amplitude)
    : Effector(start, end, endless), amplitude(amplitude)
{
}

void JellyEffector::apply()
{
    // After an eighth of the window the sine is 1, so an amplitude of 0.15 gives 0.15 * 7/8 =
    // 0.13. At the end both scales are back at 1.
    const float stretch = amplitude * std::sin(4 * pi * getPart()) * (1 - getPart());
    target->setScaleX(1 + stretch);
    target->setScaleY(1 - stretch);
}

Effector* JellyEffector::clone() const
{
    return new JellyEffector(*this);
}

PressAgainstWallEffector::PressAgainstWallEffector(float start, float end, bool endless, float x, float y, int side,
                                                   float compression, bool reversed, float wallFactor,
                                                   float stopProgress)
    : Effector(start, end, endless),
      point{x, y},
      side(side),
      compression(compression),
      reversed(reversed),
      wallFactor(wallFactor),
      stopProgress(stopProgress)
{
}

// Worked out here because the wall depends on the target's size, and the constructor has no target
// yet.
void PressAgainstWallEffector::onStart()
{
    const float across = wallFactor * target->getWidth() / 2, down = wallFactor * target->getHeight() / 2;
    const ofPoint ways[] = {{-across, 0}, {across, 0}, {0, down}, {0, -down}};
    // A side out of range counts as the nearest one, 0 as 1 and 9 as 4; apply splits the axes to
    // match.
    wall = point + ways[std::clamp(side, 1, 4) - 1];
}

void PressAgainstWallEffector::apply()
{
    // From stopProgress on the state stays as it is. Reversed, it starts squashed and lets go.
    const float pressed = std::min(getPart(), stopProgress);
    const float scale = 1 - (reversed ? 1 - pressed : pressed) * compression;
    if (side <= 2)
        target->setScaleX(scale);
    else
        target->setScaleY(scale);
    // With wallFactor 1 the edge stays on the wall. Point 100, width 40, side 1 put the wall at
    // 80; at scale 0.5 the centre is 90 and half the width 10.
    target->setPosition(lerpPoint(wall, point, scale));
}

Effector* PressAgainstWallEffector::clone() const
{
    return new PressAgainstWallEffector(*this);
}

}
