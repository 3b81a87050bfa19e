/*
 * Carries out the single steps of an animation: changing a widget's picture, place, rotation,
 * scale or colour, waiting, sending commands and events, playing sounds and marking widgets for
 * removal. Each step reads its own attributes in deserialize, mostly before handing the element to
 * the base class, and does its work in apply(t). There it also sets finished, which tells groups,
 * chains and repeats to move on. Steps over time end when endsNow or t says so, the others at
 * their first apply. A missing or unsuitable target changes nothing, yet the step still ends, so a
 * chain does not hang on it.
 */
#include "ui/animation/Actions.h"

#include "core/JEvent.h"
#include "core/Random.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "media/sound/SoundManager.h"
#include "ui/Color.h"
#include "ui/animation/SplinePath.h"
#include "ui/widgets/AnimatedImage.h"
#include "ui/widgets/JButton.h"

#include <cmath>

// Pictures

void ActionAniImage::apply(float t)
{
    finished = endsNow();
    AnimatedImage* image = dynamic_cast<AnimatedImage*>(target.get());
    // The index is rounded down, so the last picture appears only at t = 1: with 4 frames, t = 0.5
    // gives 3 * 0.5 = 1.5, frame 1. The clamp keeps the index in range, and the empty test keeps
    // size() - 1 from wrapping round.
    if (image && !frames.empty())
        image->showFrame(frames[static_cast<size_t>((frames.size() - 1) * std::clamp(t, 0.0f, 1.0f))]);
}

bool ActionAniImage::deserialize(const TiXmlElement* element)
{
    for (auto* frame : getXmlChildren(element, "Frame"))
        frames.push_back(getXmlAttributeInt(frame, "idx"));
    return ActionTarget::deserialize(element);
}

// Places

ActionMoveSpline::ActionMoveSpline(Widget* widget, std::vector<ofPoint> points, double duration)
    : Action(duration), points(std::move(points))
{
    target = widget;
}

void ActionMoveSpline::apply(float t)
{
    // Fewer than two points make no path, so the step ends at once; a single point still places
    // the widget.
    finished = t >= 1 || points.size() < 2;
    if (!target || points.empty())
        return;
    ofPoint place = sampleSpline(points, t);
    // Shifts by half the widget's size: one 100 wide, on a point at x 0, gets x -50.
    if (center)
        place = place - target->getBounds().getCenter();
    target->setPositionXY(place.x, place.y);
}

bool ActionMoveSpline::deserialize(const TiXmlElement* element)
{
    center = getXmlAttributeInt(element, "center", center) != 0;
    for (auto* point : getXmlChildren(element, "Point"))
        points.push_back(getXmlAttributePoint(point, "coor"));
    return Action::deserialize(element);
}

void ActionRotate::apply(float t)
{
    finished = endsNow();
    // Turning from 0 to -90 stands at -45 halfway, which is stored as 315.
    if (target)
        target->transform.setRotation(normalizeAngle(from + (to - from) * t));
}

bool ActionRotate::deserialize(const TiXmlElement* element)
{
    from = getXmlAttributeFloatRange(element, "from");
    to = getXmlAttributeFloat(element, "to");
    // Needs `from` to be read already. A `by` other than 0 overrides `to`: from 30 by -90 gives to
    // -60.
    if (const float by = getXmlAttributeFloat(element, "by"); by != 0)
        to = from + by;
    return ActionTarget::deserialize(element);
}

ActionScale::ActionScale(Widget* widget, const ofPoint& from, const ofPoint& to, double duration,
                         EffectorModifier modifier)
    : ActionTarget(duration), from(from), to(to)
{
    target = widget;
    // Without a modifier the base class keeps its own.
    if (modifier)
        this->modifier = modifier;
}

ofPoint ActionScale::getScale(float t) const
{
    const ofPoint scale = lerpPoint(from, to, t);
    return {scale.x, scale.y, 0};
}

void ActionScale::apply(float t)
{
    finished = endsNow();
    // The last frame sets `to` itself, so neither rounding nor a t other than exactly 1 shows in
    // the end state.
    if (target)
        target->transform.setScale(finished ? to : getScale(t));
}

void ActionScale::reverse()
{
    // Calling it twice restores the first direction.
    std::swap(from, to);
}

bool ActionScale::deserialize(const TiXmlElement* element)
{
    from = getXmlAttributePoint(element, "from", {1, 1, 0});
    to = getXmlAttributePoint(element, "to", {1, 1, 0});
    return ActionTarget::deserialize(element);
}

void ActionButtonScale::apply(float t)
{
    finished = endsNow();
    // Writes the button's press scale and leaves the transform alone, so both scales can be in use
    // at once.
    if (JButton* button = dynamic_cast<JButton*>(target.get()))
        button->pressScale = getScale(t);
}

void ActionColor::apply(float t)
{
    finished = endsNow();
    // The target is cast to IColor, so whatever carries a colour can be faded; as with the scale,
    // the end value is exact.
    if (IColor* colored = getTypedTarget())
        colored->setColor(finished ? to : lerpColor(from, to, t));
}

ActionColor::ActionColor(Widget* widget, uint32_t from, uint32_t to, double duration, EffectorModifier modifier)
    : ActionTarget(duration), from(from), to(to)
{
    target = widget;
    if (modifier)
        this->modifier = modifier;
}

bool ActionColor::deserialize(const TiXmlElement* element)
{
    from = getXmlAttributeHex(element, "from");
    to = getXmlAttributeHex(element, "to");
    return ActionTarget::deserialize(element);
}

// Steps that take no time, but for the delay

void ActionWait::apply(float)
{
    finished = endsNow();
}

bool ActionWait::deserialize(const TiXmlElement* element)
{
    // Comes first, since a range below replaces the delay that the base class may have read.
    Action::deserialize(element);
    float range[2] = {-1, 0};
    parseFloatPair(getXmlAttribute(element, "range", "-1 0"), range);
    // The -1 of the default means no range and leaves the delay alone. "0 2" draws a delay between
    // 0 and 2000 ms, "0 0" sets it to 0.
    if (range[0] >= 0)
        delay = std::abs(range[0] + range[1]) > 0 ? randomFloat(0, std::abs(range[1])) * 1000 : 0;
    return true;
}

void ActionSendCmd::apply(float)
{
    finished = true;
    if (!command.name.empty())
        dispatchCommand(command);
}

bool ActionSendCmd::deserialize(const TiXmlElement* element)
{
    command = readCommand(element);
    // An absent parameter becomes an empty one in front, which moves the others back by one place.
    if (!element->Attribute("param"))
        command.params.insert(command.params.begin(), "");    // the first parameter is always there
    return Action::deserialize(element);
}

ActionSendEvent::ActionSendEvent(const std::string& event, std::unique_ptr<im::FactoryObject> data)
    : event(event), eventData(std::move(data))
{
}

void ActionSendEvent::apply(float)
{
    // Set before sending, because a listener may close the screen that owns this step; nothing of
    // the step is touched after the send.
    finished = true;
    if (event.empty())
        return;
    if (eventData)
        sendEvent(event, this, eventData.get());
    else if (!payload.empty())
        sendJsonEvent(event, this, payload);
    else
        sendEvent(event, this, &params);
}

bool ActionSendEvent::deserialize(const TiXmlElement* element)
{
    event = getXmlAttribute(element, "event");
    // Text inside the element takes precedence over `param`, which is split at commas and
    // semicolons: "stop, force;" gives two words.
    payload = getXmlText(element);
    params = splitString(getXmlAttribute(element, "param"), ",;", true);
    return Action::deserialize(element);
}

void ActionPlaySound::apply(float)
{
    finished = true;
    SoundManager* sounds = getSoundManager();
    // Without a sound manager the step passes in silence.
    if (!sound.empty() && sounds)
        sounds->playIfEnabled(sound, voice ? SoundTable::Voices : SoundTable::Effects);
}

bool ActionPlaySound::deserialize(const TiXmlElement* element)
{
    sound = getXmlAttribute(element, "sound");
    voice = getXmlAttributeInt(element, "voice") != 0;
    return Action::deserialize(element);
}

ActionMarkedForDelete::ActionMarkedForDelete(Widget* widget)
{
    target = widget;
}

void ActionMarkedForDelete::apply(float)
{
    finished = true;
    // Only a flag is set: the widget may hold the very animation that is running, so it must not
    // be destroyed here.
    if (target)
        target->markedForRemoval = true;
}
