/*
 * Holds a value and its limits, and tells subclasses of changes through onValueChanged, which runs
 * after the new state is stored.
 */
#pragma once

// A value between two limits.
class ProgressBar
{
public:
    virtual ~ProgressBar() = default;
    virtual void onValueChanged() {}

    void setValue(double value);
    void setMin(double min);
    void setMax(double max);
    double getValue() const { return value; }
    double getMin() const { return min; }
    double getMax() const { return max; }
    double getPercent() const;    // 0 for an empty range

private:
    void setLimits(double min, double max);

    // With these limits setValue(0.25) means 25 percent.
    double min = 0;
    double max = 1;
    double value = 0;
};
