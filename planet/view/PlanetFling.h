#pragma once

#include "core/Geometry.h"

#include <cstdint>
#include <deque>

// How fast the pointer drags the planet, and how it drifts on once the player has let go. Times are milliseconds of one
// clock; what the pointer does within a frame comes with the same time.
class PlanetFling
{
public:
    void press(const ofPoint& point, int64_t time);
    void drag(const ofPoint& point, int64_t time);
    void release(const ofPoint& point, int64_t time);
    void stop();
    bool isMoving() const { return speed > slowest; }
    ofPoint step(double elapsedMs);    // its way in that time

private:
    struct Sample
    {
        ofPoint point;
        int64_t time = 0;
    };
    static constexpr float slowest = 25, fastest = 2000;    // design units a second

    std::deque<Sample> samples;    // of the last moment, one for each frame
    ofPoint direction;
    float speed = 0;
};
