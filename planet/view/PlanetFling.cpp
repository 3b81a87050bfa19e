#include "planet/view/PlanetFling.h"

#include "core/Clock.h"

#include <algorithm>
#include <cmath>

void PlanetFling::press(const ofPoint& point)
{
    stop();
    lastPoint = point;
    lastTime = static_cast<double>(ofGetSystemTime());
}

void PlanetFling::drag(const ofPoint& point)
{
    active = true;
    motion = point - lastPoint;
    lastPoint = point;
    lastTime = static_cast<double>(ofGetSystemTime());
}

void PlanetFling::release(const ofPoint& point)
{
    if (!active)
        return;
    const float seconds = static_cast<float>(std::max<double>(ofGetSystemTime() - lastTime, 1) / 1000);
    motion = motion + (point - lastPoint);
    const float length = std::hypot(motion.x, motion.y);
    const float shortest = 4;    // a hand that rests
    if (length < shortest)
        return;
    speed = std::min(length / seconds, fastest);
    motion = normalizeVector(motion);
}

void PlanetFling::stop()
{
    active = false;
    speed = 0;
    motion = {};
}

ofPoint PlanetFling::step(double elapsedMs)
{
    if (!isMoving())
        return {};
    static const double decay = std::log(0.00006);    // what is left of the speed after a second
    const double left = std::exp(elapsedMs / 1000 * decay);
    const ofPoint way = motion * static_cast<float>((left - 1) * speed / decay);
    speed *= static_cast<float>(left);
    return way;
}
