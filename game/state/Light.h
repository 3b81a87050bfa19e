#pragma once

#include "core/SchedulerTime.h"

#include <cstdint>
#include <string>

class ReactionResult;

// In some kinds of the game every reaction costs light, and light comes back with time. In the others there is always
// enough.
bool isLightGame();
uint32_t getLightPower();
uint32_t getLightMaxPower();
void setLightPower(uint32_t power);
int getLightPowerPercent();
uint32_t getLightType();           // 1: usual costs; 3: costs nothing; else: advanced costs
uint32_t getLightCost();           // of one new element
int64_t getLightTimer();           // since when it recharges; 0: it is full
int64_t getLightRechargeTime();    // seconds for one unit; 0: it does not recharge
int64_t getLightWaitTime();        // seconds until there is enough for one more reaction
int64_t getGhostDelay();           // seconds that an element made without enough light stays locked
uint32_t lightCostOfResult(const std::string& element);
uint32_t lightCostOfResults(const ReactionResult& result);

// Recharges the light.
class Pentagram : public TimerListener
{
public:
    void onTimer(double elapsedMs) override;
    int64_t timeToFull = 0;    // seconds

private:
    void recharge(int64_t elapsed, int64_t period);
};
void startLightTimer(Pentagram& timer);

// The percentage that the player sees follows the real one at leisure.
class LightDisplay
{
public:
    void start();    // at the real value
    void followPower();
    void update(double elapsedMs);
    double getPercent() const { return shown; }

private:
    double from = 0, shown = 0, to = 0;
    bool animating = false;
};
