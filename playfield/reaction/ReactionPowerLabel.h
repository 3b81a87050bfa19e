#pragma once

#include "ui/WidgetPointer.h"

#include <string>

class Label;

// Tells for how many reactions there is light, and runs down by the cost of this one while the elements fly. Set up by
// the label's properties: "format", "alarm" (it turns "alarmColor" from there on) and "baseColor".
class ReactionPowerLabel
{
public:
    void start(Label* newLabel, int reactionCost, double flightDuration);    // null: nothing to tell
    void update(double elapsedMs);                                           // since the start

private:
    void show(int power);

    WidgetPointer<Label> label;
    std::string format;    // a key
    int cost = 0;
    int startPower = 0;
    int shownPower = 0;
    double duration = 0;
};
