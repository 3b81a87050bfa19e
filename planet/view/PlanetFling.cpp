#include "planet/view/PlanetFling.h"

#include <algorithm>
#include <cmath>

void PlanetFling::press(const ofPoint& point, int64_t time)
{
    stop();
    drag(point, time);
}

void PlanetFling::drag(const ofPoint& point, int64_t time)
{
    constexpr int64_t moment = 100;
    if (!samples.empty() && samples.back().time == time)
        samples.back().point = point;
    else
        samples.push_back({point, time});
    while (samples.size() > 2 && samples[1].time <= time - moment)
        samples.pop_front();
}

void PlanetFling::release(const ofPoint& point, int64_t time)
{
    drag(point, time);
    // A hand that still moves has let go some time within this frame, so only its way up to the last one can be timed.
    if (samples.size() > 2 && samples.back().point != samples[samples.size() - 2].point)
        samples.pop_back();
    const ofPoint way = samples.back().point - samples.front().point;
    const int64_t duration = samples.back().time - samples.front().time;
    samples.clear();

    constexpr float shortest = 4;    // a hand that rests
    const float length = std::hypot(way.x, way.y);
    if (length < shortest)
        return;
    speed = std::min(duration > 0 ? length * 1000 / static_cast<float>(duration) : length, fastest);
    direction = normalizeVector(way);
}

void PlanetFling::stop()
{
    samples.clear();
    speed = 0;
}

ofPoint PlanetFling::step(double elapsedMs)
{
    if (!isMoving())
        return {};
    static const double decay = std::log(0.00006);    // what is left of the speed after a second
    const double left = std::exp(elapsedMs / 1000 * decay);
    const ofPoint way = direction * static_cast<float>((left - 1) * speed / decay);
    speed *= static_cast<float>(left);
    return way;
}
