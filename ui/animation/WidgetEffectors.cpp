/*
 * Changes a widget over time: its visibility, alpha, position, rectangle, rotation or scale.
 * Effectors with an apply work from the progress t they are given and mark their own end; the sine
 * swings for position and rotation override update instead and compute from the active time. Some
 * start values come from the widget itself, read when the target is set or at the first step, so
 * the widget must be in its resting place by then. Each deserialize reads its own attributes and
 * then hands the element to a base class.
 */
#include "ui/animation/WidgetEffectors.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "ui/Widget.h"
#include "ui/WidgetTree.h"
#include "ui/animation/SplinePath.h"

#include <cmath>
#include <utility>

static float lerp(float from, float to, float t)
{
    return from + (to - from) * t;
}

// Visibility and alpha

void EffectorWidgetSetVisible::apply(float)
{
    if (target)
        target->setVisible(visible);
    // Ends at the first apply, with or without a target.
    finished = true;
}

bool EffectorWidgetSetVisible::deserialize(const TiXmlElement* element)
{
    visible = getXmlAttributeInt(element, "visible", 1) != 0;
    return EffectorWidget::deserialize(element);
}

EffectorWidgetAlpha::EffectorWidgetAlpha(Widget* widget, float delaySeconds, float durationSeconds, float from,
                                         float to)
    : EffectorWidget(durationSeconds * 1000), from(from), to(to)
{
    delay = delaySeconds * 1000;
    target = widget;
}

void EffectorWidgetAlpha::apply(float t)
{
    // Worked out before the alpha is set, because the last step writes exactly `to` instead of a
    // blended value.
    finished = endsNow();
    if (target)
        target->setAlpha(finished ? to : lerp(from, to, t));
}

void EffectorWidgetAlpha::reverse()
{
    std::swap(from, to);
}

bool EffectorWidgetAlpha::deserialize(const TiXmlElement* element)
{
    // An element without these attributes holds alpha at 1, whereas an effector made in code fades
    // from 0 to 1.
    from = getXmlAttributeFloat(element, "from", 1);
    to = getXmlAttributeFloat(element, "to", 1);
    return EffectorWidget::deserialize(element);
}

void EffectorWidgetAlphaAmp::apply(float t)
{
    finished = endsNow();
    // With from 1 and amp 0.4 the alpha is 0.6 halfway and back at 1 at the end of the curve. The
    // last step writes `to`, so a `to` other than `from` shows as a jump.
    if (target)
        target->setAlpha(finished ? to : from - amp * std::sin(pi * t));
}

bool EffectorWidgetAlphaAmp::deserialize(const TiXmlElement* element)
{
    amp = getXmlAttributeFloat(element, "amp");
    return EffectorWidgetAlpha::deserialize(element);
}

// Moves

EffectorWidgetMove::EffectorWidgetMove() : EffectorWidget(250) {}

std::unique_ptr<EffectorWidgetMove> EffectorWidgetMove::createMoveTo(Widget* widget, const ofPoint& destination,
                                                                     float delaySeconds, float durationSeconds,
                                                                     EffectorModifier modifier)
{
    auto move = std::make_unique<EffectorWidgetMove>();
    move->delay = delaySeconds * 1000;
    move->duration = durationSeconds * 1000;
    // Without a modifier the one the effector was created with stays.
    if (modifier)
        move->modifier = modifier;
    move->setTarget(widget);
    // Read now, not when the move begins. As the default mode contains f, the move starts here
    // even if the widget is shifted during the delay.
    move->from = widget ? widget->getPosition() : ofPoint();
    move->to = destination;
    return move;
}

std::unique_ptr<EffectorWidgetMove> EffectorWidgetMove::createMoveBy(Widget* widget, const ofPoint& offset,
                                                                     float delaySeconds, float durationSeconds,
                                                                     EffectorModifier modifier)
{
    // The offset only stands in as a destination, since `from` is known after the call: from (100,
    // 50) with offset (20, 0) the move ends at (120, 50).
    auto move = createMoveTo(widget, offset, delaySeconds, durationSeconds, modifier);
    move->to = move->from + offset;
    return move;
}

void EffectorWidgetMove::start()
{
    needsInit = false;
    if (!target)
        return;

    const auto has = [this](char letter) { return mode.find(letter) != std::string::npos; };
    const ofPoint now = target->getPosition();
    // Example: mode "to" with `to` = (0, -30) on a widget at (100, 50) begins there and ends at
    // (100, 20).
    begin = has('f') ? from : now;
    end = has('t') ? to : now;
    if (has('o'))
        end = begin + end;
    // Comes after the ends are settled and overrides them on the locked axis. With both x and y
    // given, the widget stays where it is.
    if (has('x'))
        begin.y = end.y = now.y;
    if (has('y'))
        begin.x = end.x = now.x;
}

void EffectorWidgetMove::apply(float t)
{
    // Waits for the first apply, so that the widget's position is the one it has then.
    if (needsInit)
        start();
    finished = endsNow();
    if (target)
        target->setPosition(finished ? end : lerpPoint(begin, end, t));
}

void EffectorWidgetMove::reset()
{
    EffectorWidget::reset();
    // The next run reads the widget's position again. A repeated mode "to" therefore goes on from
    // where the last run ended: an offset of -30 climbs 30 each time.
    needsInit = true;
}

void EffectorWidgetMove::reverse()
{
    // Both pairs are swapped: `from` and `to` count for a run yet to start, `begin` and `end` for
    // one under way.
    std::swap(from, to);
    std::swap(begin, end);
}

bool EffectorWidgetMove::deserialize(const TiXmlElement* element)
{
    from = getXmlAttributePoint(element, "from");
    to = getXmlAttributePoint(element, "to");
    mode = toLower(getXmlAttribute(element, "mode", "ft"));
    return EffectorWidget::deserialize(element);
}

// The window in the coordinates of the widget's parent, beside the design included.
static ofRectangle getWindowAround(const Widget& widget)
{
    ofRectangle window = ScreenMetrics::instance().getWindowRect();
    if (Widget* parent = widget.getParent())
    {
        // A widget's position is relative to its parent, so the window's corner is converted to
        // the same coordinates. Without a parent the window is used as it is.
        const ofPoint corner = convertPointToWidget(rectPosition(window), nullptr, parent);
        window.x = corner.x;
        window.y = corner.y;
    }
    return window;
}

void EffectorWidgetMoveLeft::setTarget(Widget* widget)
{
    EffectorWidgetMove::setTarget(widget);
    if (!widget)
        return;
    // Replaces whatever `from` and `to` held. The place where the widget stands becomes the end,
    // and only the axis of the move is changed in the start.
    from = to = rectPosition(widget->getRect());
    // Puts the right edge of the widget on the window's left edge: a window at x -40 and a width
    // of 100 give -140.
    from.x = getWindowAround(*widget).x - widget->getRect().width;
}

void EffectorWidgetMoveTop::setTarget(Widget* widget)
{
    EffectorWidgetMove::setTarget(widget);
    if (!widget)
        return;
    from = to = rectPosition(widget->getRect());
    // One full height above the window, so that the lower edge touches its top.
    from.y = getWindowAround(*widget).y - widget->getRect().height;
}

void EffectorWidgetMoveBottom::setTarget(Widget* widget)
{
    EffectorWidgetMove::setTarget(widget);
    if (!widget)
        return;
    const ofRectangle window = getWindowAround(*widget);
    from = to = rectPosition(widget->getRect());
    // The position is the upper left corner, so the widget's height is not needed: a window at y
    // -20, 800 high, gives 780.
    from.y = window.y + window.height;
}

EffectorWidgetRectangle::EffectorWidgetRectangle() : EffectorWidget(250) {}

void EffectorWidgetRectangle::apply(float t)
{
    // As with alpha, the last step writes the exact target rectangle.
    finished = endsNow();
    if (target)
        target->setRect(finished ? to
                                 : ofRectangle{lerp(from.x, to.x, t), lerp(from.y, to.y, t),
                                               lerp(from.width, to.width, t), lerp(from.height, to.height, t)});
}

void EffectorWidgetRectangle::reverse()
{
    std::swap(from, to);
}

void EffectorWidgetSplineMove::apply(float t)
{
    // An empty list leaves the widget in place, as sampling it would give the origin.
    if (target && !points.empty())
        target->setPosition(sampleSpline(points, t));
    // Without a path of two points there is nothing to travel, so it ends at the first apply; a
    // single point still places the widget.
    finished = t >= 1 || points.size() < 2;
}

EffectorWidgetMoveSin::EffectorWidgetMoveSin(Widget* widget, const ofPoint& speed, const ofPoint& amp,
                                             const ofPoint& limit)
    : speed(speed), amp(amp), limit(limit)
{
    target = widget;
}

void EffectorWidgetMoveSin::update(double elapsedMs)
{
    // The base goes first: it may end the effector, and the active time is read below.
    EffectorWidget::update(elapsedMs);
    if (!target || finished)
        return;
    // Taken once, then z = 0 keeps later updates from reading the swinging position as a new
    // centre.
    if (centre.z < 0)
    {
        centre = target->getPosition();
        centre.z = 0;
    }

    // At speed 2, a quarter of a second gives phase 0.5, where the sine is 1 and the swing is at
    // its full amp.
    const ofPoint phase = speed * static_cast<float>(getActiveTime() / 1000);
    // Either axis can end the whole swing: speed 2 with limit 3 stops it after 1.5 seconds. An
    // axis whose limit is 0 is not tested.
    finished = (limit.x > 0 && phase.x > limit.x) || (limit.y > 0 && phase.y > limit.y);
    const ofPoint swing = {amp.x * std::sin(phase.x * pi), amp.y * std::sin(phase.y * pi)};
    const ofPoint place = finished ? centre : centre + swing;
    target->setPositionXY(place.x, place.y);
}

bool EffectorWidgetMoveSin::deserialize(const TiXmlElement* element)
{
    speed = getXmlAttributePoint(element, "speed");
    amp = getXmlAttributePoint(element, "amp");
    // From XML there is no limit, so the swing sets no end of its own.
    limit = {};
    return EffectorWidget::deserialize(element);
}

// Rotation and scale

void EffectorWidgetRotateSin::update(double elapsedMs)
{
    EffectorWidget::update(elapsedMs);
    const float seconds = static_cast<float>(getActiveTime() / 1000);
    // Computed from `original` each time, so no error builds up. At speed 1 a full swing there and
    // back takes two seconds; `phase` is added in radians.
    if (target)
        target->transform.setRotation(normalizeAngle(original + amp * std::sin(pi * speed * seconds + phase)));
}

bool EffectorWidgetRotateSin::deserialize(const TiXmlElement* element)
{
    speed = getXmlAttributeFloat(element, "speed");
    amp = getXmlAttributeFloat(element, "amp");
    original = getXmlAttributeFloat(element, "original");
    phase = getXmlAttributeFloat(element, "phase");
    return EffectorWidget::deserialize(element);
}

EffectorWidgetScale::EffectorWidgetScale() : EffectorWidget(250) {}

void EffectorWidgetScale::apply(float t)
{
    finished = endsNow();
    if (!target)
        return;
    // The rectangle is kept from the first step with a target. Reading it each time would scale an
    // already scaled one.
    if (base.width == 0)
        base = target->getRect();
    const float scale = lerp(from, to, t);
    const float width = base.width * scale;
    const float height = base.height * scale;
    // Half of the lost size goes to each side: a base at x 20, 100 wide, at scale 0.5 becomes 50
    // wide at x 45.
    target->setRect({base.x + (base.width - width) * 0.5f, base.y + (base.height - height) * 0.5f, width, height});
}

void EffectorWidgetScale::reverse()
{
    std::swap(from, to);
}

bool EffectorWidgetScale::deserialize(const TiXmlElement* element)
{
    from = getXmlAttributeFloat(element, "from", 1);
    to = getXmlAttributeFloat(element, "to", 1);
    return EffectorWidget::deserialize(element);
}

void EffectorWidgetScaleAmp::apply(float t)
{
    finished = endsNow();
    // Uses the widget's scale, not its rectangle, so `base` plays no part. With from 1 and amp 0.2
    // it is 0.8 halfway; the curve is held within 0 and 1, the final `to` is not.
    if (target)
        target->setScale(finished ? to : std::clamp(from - amp * std::sin(pi * t), 0.0f, 1.0f));
}

bool EffectorWidgetScaleAmp::deserialize(const TiXmlElement* element)
{
    amp = getXmlAttributeFloat(element, "amp");
    // Goes past EffectorWidgetScale, so `from` and `to` are not read from the XML and keep their
    // default of 1.
    return EffectorWidget::deserialize(element);
}
