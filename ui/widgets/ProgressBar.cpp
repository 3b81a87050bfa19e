/*
 * Keeps a value between two limits. setMin and setMax push the other limit along instead of
 * crossing it, since std::clamp needs min not above max.
 */
#include "ui/widgets/ProgressBar.h"

#include <algorithm>

void ProgressBar::setValue(double newValue)
{
    const double former = value;
    value = std::clamp(newValue, min, max);
    if (newValue != former)
        onValueChanged();
}

void ProgressBar::setMax(double newMax)
{
    setLimits(std::min(min, newMax), newMax);
}

void ProgressBar::setMin(double newMin)
{
    setLimits(newMin, std::max(max, newMin));
}

void ProgressBar::setLimits(double newMin, double newMax)
{
    const bool changed = newMin != min || newMax != max;
    min = newMin;
    max = newMax;
    value = std::clamp(value, min, max);
    if (changed)
        onValueChanged();
}

double ProgressBar::getPercent() const
{
    // For limits 0 and 10, a value of 2.5 gives 100 / 10 * 2.5 = 25.
    return max > min ? 100 / (max - min) * (value - min) : 0;
}
