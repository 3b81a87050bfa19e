/*
 * Fades a colour in three steps of 500 ms; update adds up time and apply turns it into steps.
 */
#include "ui/widgets/BlinkEffect.h"

#include "ui/Color.h"

void BlinkEffect::start(uint32_t color)
{
    signalColor = color;
    elapsed = 0;
    stepIndex = 0;
    active = true;
}

void BlinkEffect::update(double elapsedMs)
{
    elapsed += elapsedMs;
}

uint32_t BlinkEffect::apply(uint32_t baseColor)
{
    const int stepCount = 3;
    const double stepMs = 500;

    if (!active)
        return baseColor;
    // Several steps may have passed since the last call: 1250 ms leads to step 2, half done.
    for (; elapsed >= stepMs; elapsed -= stepMs)
        ++stepIndex;
    active = stepIndex < stepCount;
    if (!active)
        return baseColor;

    const float progress = elapsed / stepMs;
    return stepIndex % 2 == 0 ? lerpColor(signalColor, baseColor, progress)
                              : lerpColor(baseColor, signalColor, progress);
}
