/*
 * Alternates between resting and playing by the sign of countdown. Zero or more means rest; the
 * update that takes it below zero restarts the animation, and it stays negative until playing has
 * ended and rest() draws a new time.
 */
#include "ui/widgets/PeriodicAnimatedImage.h"

#include "core/Random.h"
#include "core/Xml.h"

void PeriodicAnimatedImage::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    AnimatedImage::loadFromXml(basePath, element);
    if (!element || !element->Attribute("period"))
        return;
    const ofPoint period = pointFromString(element->Attribute("period"));
    pause = period.x;
    spread = period.y;
    loop = false;
    playing = false;
}

void PeriodicAnimatedImage::willAppear()
{
    AnimatedImage::willAppear();
    playing = false;
    rest();
}

void PeriodicAnimatedImage::rest()
{
    // With period="3,1" this draws from 2 to 4 seconds and stores 2000 to 4000 milliseconds, the
    // unit that update() subtracts.
    countdown = randomFloat(pause - spread, pause + spread) * 1000;
}

void PeriodicAnimatedImage::update(double elapsedMs)
{
    if (countdown >= 0)
    {
        countdown -= elapsedMs;
        if (countdown < 0)
            restart();
    }
    else if (!playing)
        rest();
    AnimatedImage::update(elapsedMs);
}
