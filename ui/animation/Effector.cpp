/*
 * Keeps the clock of one animation step: update adds up time, turns it into eased progress and
 * passes that to apply. The step itself sets `finished` in apply, and the base then tells the end.
 */
#include "ui/animation/Effector.h"

#include "core/Strings.h"
#include "core/Xml.h"

#include <algorithm>
#include <map>

Effector::Effector(double duration) : duration(duration) {}

void Effector::update(double elapsedMs)
{
    if (finished)
        return;

    elapsed += elapsedMs;
    if (elapsed >= delay)
    {
        // With delay 500 and duration 100, 550 ms elapsed give 0.5. A duration of 0 goes straight
        // to 1 instead of dividing by zero.
        float t = duration == 0 ? 1 : static_cast<float>((elapsed - delay) / duration);
        if (!unclamped)
            t = std::clamp(t, 0.0f, 1.0f);
        apply(modifier(t));
    }
    if (finished)
        tellFinished();
}

void Effector::finish()
{
    if (isFinished())
        return;
    apply(modifier(1));
    if (finished)
        tellFinished();
}

void Effector::tellFinished()
{
    // The effector must survive onFinished, since the delegate is read after it; chain and group
    // hold a reference to the effectors they own for this.
    onFinished();
    if (delegate)
        delegate->effectorFinished(this);
}

bool Effector::isFinished() const
{
    return finished;
}

void Effector::reset()
{
    finished = false;
    elapsed = 0;
}

double Effector::getActiveTime() const
{
    return std::max(0.0, elapsed - delay);
}

EffectorModifier Effector::modifierByName(const std::string& name)
{
    static const std::map<std::string, EffectorModifier> modifiers = {
        {"linear", easeLinear},           {"sinexpand", easeSinExpand}, {"fullarc", easeFullArc},
        {"sindiminish", easeSinDiminish}, {"bounce", easeBounce},
    };
    const auto found = modifiers.find(toLower(name));
    return found == modifiers.end() ? easeLinear : found->second;
}

bool Effector::serialize(TiXmlElement*) const
{
    return true;
}

bool Effector::deserialize(const TiXmlElement* element)
{
    delay = getXmlAttributeFloat(element, "delay") * 1000;
    duration = getXmlAttributeFloatRange(element, "duration") * 1000;
    modifier = modifierByName(getXmlAttribute(element, "modifier"));
    name = getXmlAttribute(element, "name");
    return true;
}
