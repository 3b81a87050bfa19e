#pragma once

#include <cstdint>

// The blinking colour that marks a change of a counter: three times between a signal colour and the counter's own.
class BlinkEffect
{
public:
    void start(uint32_t signalColor = 0xFFFF0000);    // anew when it is under way
    void update(double elapsedMs);
    bool isActive() const { return active; }
    uint32_t apply(uint32_t baseColor);    // the colour to show now

private:
    uint32_t signalColor = 0;
    double elapsed = 0;    // in this step
    int stepIndex = 0;
    bool active = false;
};
