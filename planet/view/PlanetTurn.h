#pragma once

// Something turns from one angle to another: the short way round or, flung, with a swing that dies away and may last
// for several rounds. Degrees.
class PlanetTurn
{
public:
    void start(float from, float to, double milliseconds, bool inertia);
    void stop() { rate = 0; }
    bool isActive() const { return rate > 0; }
    float step(double elapsedMs);    // the angle now, from 0 to 360

private:
    float startAngle = 0, targetAngle = 0;
    float progress = 0;
    bool inertia = false;
    float duration = 0;    // seconds
    float rate = 0;        // above 0 while it turns
};
