#pragma once

#include "core/Geometry.h"

// How fast the pointer drags the planet, and how it drifts on once the player has let go.
class PlanetFling
{
public:
    void press(const ofPoint& point);
    void drag(const ofPoint& point);
    void release(const ofPoint& point);
    void stop();
    bool isMoving() const { return speed > slowest; }
    ofPoint step(double elapsedMs);    // its way in that time

private:
    static constexpr float slowest = 25, fastest = 2000;    // design units a second

    ofPoint lastPoint, motion;
    double lastTime = 0;
    float speed = 0;
    bool active = false;
};
