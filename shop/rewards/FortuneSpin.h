#pragma once

// A turn of the fortune wheel, and the sprung pointer that knocks against its pegs. Angles are radians.
class FortuneSpin
{
public:
    static constexpr double stepMs = 16.67 / 30;    // fine enough for the pointer

    void reset();
    void start(int turns, int sector, float jitter);    // to a sector of eighths, counted from the top
    void step();

    bool isRunning() const { return running; }
    bool hasArrived() const { return arrived; }    // it rests on its sector for a second, then it no longer runs
    float getAngle() const { return angle; }
    float getDeflection() const { return deflection; }    // of the pointer

private:
    void turn();
    void swingPointer();

    bool running = false, arrived = false;
    float angle = 0, previousAngle = 0, startAngle = 0, targetAngle = 0;
    double elapsed = 0, duration = 0;
    float deflection = 0, velocity = 0;    // of the pointer; radians a second
};
