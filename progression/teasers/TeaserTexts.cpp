/*
 * Brings in a label whenever its text changes and then lets it sway around `baseX`. A new text
 * sets the clock back through startAnew(), and each update advances it and has move() work out
 * place or alpha from it. Nothing of this happens before willAppear(): until then setText() only
 * stores the text and update() does nothing.
 */
#include "progression/teasers/TeaserTexts.h"

#include "core/Xml.h"
#include "framework/ScreenMetrics.h"

#include <cmath>

void TeaserText::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Label::loadFromXml(basePath, element);
    amplitude = getXmlAttributeFloat(element, "amp", amplitude);
    speed = getXmlAttributeFloat(element, "speed", speed);
    baseX = getRect().x;
}

void TeaserText::willAppear()
{
    Label::willAppear();
    markLayoutDirty();
    elapsed = 0;
    active = true;
}

void TeaserText::setText(bool isKey, const std::string& text)
{
    Label::setText(isKey, text);
    if (!active)
        return;
    // The update without time puts the label into the first state of its entrance at once, so the
    // new text is not drawn in the old place.
    startAnew();
    update(0);
}

void TeaserText::update(double elapsedMs)
{
    if (!active)
        return;
    Label::update(elapsedMs);
    elapsed += elapsedMs;
    move();
}

float TeaserText::getSway() const
{
    return amplitude * std::sin(pi * speed * static_cast<float>(elapsed / 1000));
}

void TeaserTextFromLeft::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    TeaserText::loadFromXml(basePath, element);
    moveTime = getXmlAttributeFloat(element, "move_time", 0.5f) * 1000;
}

void TeaserTextFromLeft::move()
{
    float x = baseX + getSway();
    // The slide takes the clock from -moveTime to 0, and the sway begins at 0 with a sine of zero,
    // so nothing jumps. Halfway the cosine is 0.7071, which leaves the label 0.2929 screen widths
    // to the left.
    if (elapsed < 0)
    {
        const float arrived = std::cos(static_cast<float>(elapsed / moveTime) * pi / 2);
        x = baseX - (1 - arrived) * static_cast<float>(ScreenMetrics::instance().designWidth);
    }
    setPositionXY(x, getPosition().y);
}

void TeaserTextAlpha::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    TeaserText::loadFromXml(basePath, element);
    duration = getXmlAttributeFloat(element, "duration") * 1000;
    from = getXmlAttributeFloat(element, "from", from);
    to = getXmlAttributeFloat(element, "to", to);
}

void TeaserTextAlpha::willAppear()
{
    TeaserText::willAppear();
    baseX = getPosition().x;
    setAlpha(from);
}

void TeaserTextAlpha::move()
{
    // A duration of zero shows the final alpha at once, without a division.
    const float part = elapsed < duration ? static_cast<float>(elapsed / duration) : 1;
    setAlpha(from + (to - from) * part);
    setPositionXY(baseX + getSway(), getPosition().y);
}
