/*
 * Swings a widget around a base position. Both setters for the position record that base, and
 * update() adds the offset and a sine to it without changing it, so the swing does not add up over
 * time.
 */
#include "progression/tutorials/TutorialArrow.h"

#include "core/Random.h"
#include "core/Xml.h"
#include "ui/widgets/Label.h"

#include <cmath>

void TutorialArrow::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    speed = getXmlAttributePointList(element, "speed", speed);
    amplitude = getXmlAttributeFloat(element, "amp", amplitude);
    if (const std::string text = getXmlAttribute(element, "text"); !text.empty())
        setText(true, text);
    // Takes the place that was read as the base for update().
    setPositionXY(getRect().x, getRect().y);
}

void TutorialArrow::setText(bool isKey, const std::string& text)
{
    setChildText(*this, "text", isKey, text);
}

void TutorialArrow::willAppear()
{
    Widget::willAppear();
    time = randomFloat(0, pi * 1000);    // arrows that are shown together swing each in its own time
}

void TutorialArrow::setPositionXY(float x, float y)
{
    setPosition({x, y, 0});
}

void TutorialArrow::setPosition(const ofPoint& position)
{
    basePosition = position;
    Widget::setPosition(position);
}

void TutorialArrow::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    time += elapsedMs;
    // With speed 1 0 and amplitude 3 the arrow is 3 to the right after 500 ms, and its height
    // stays, as the sine of zero is zero.
    const float halfTurns = static_cast<float>(time / 1000) * pi;
    const ofPoint swing = {std::sin(halfTurns * speed.x), std::sin(halfTurns * speed.y), 0};
    // Calls the base class directly: the override here would make each swung place the new base,
    // and the arrow would wander off.
    Widget::setPosition(basePosition + offset + swing * amplitude);
}
