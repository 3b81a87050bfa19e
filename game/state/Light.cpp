/*
 * Stores light as a number in the config and lets it grow back with time in free-to-play games;
 * other game types read as full. Changes go through setLightPower, which keeps the refill
 * timestamp in step and announces the new value. The timer callback turns the time since that
 * timestamp into whole units, at a pace that depends on the power and on how many elements are
 * opened. That pace is cached in rechargeTime, so startLightTimer must clear it when the player
 * changes. LightDisplay only eases the shown percentage towards the stored one.
 */
#include "game/state/Light.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "core/SchedulerTime.h"
#include "game/state/GameFlow.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float timerSeconds = 5;
constexpr double displaySpeed = 0.35;    // of the way in a second

int64_t rechargeTime = -1;    // as it was computed last; it changes with the progress of the game

void setLightTimer(int64_t seconds)
{
    config().setInt("light_timer", static_cast<uint32_t>(seconds));
}

uint32_t costOf(const char* kind)
{
    // Types other than 1 use the advanced costs, including the 3 reported outside light games.
    const char* costs = getLightType() == 1 ? "lightpower_inc_by_regular_" : "lightpower_inc_by_advanced_";
    return config().getInt(std::string(costs) + kind);
}

// With four reactions' worth in store the rest comes at an even pace. Up to there it comes quickly at the start of the
// game and slower towards its end.
uint32_t getEvenPaceStart()
{
    return 4 * getLightCost();
}

int64_t secondsForOneReaction()
{
    const JsonDocument pace(config().getString("divine_glow_config"));
    if (getLightPower() >= getEvenPaceStart())
    {
        const int64_t seconds = pace.child("reload_time_after_updatable").asInt();
        return seconds > 0 ? seconds : 3600;
    }

    const GameFlow::ElementCounts elements = gameFlow()->countOpenedElements("", false);
    const int64_t time = pace.child("reload_time").asIntOr(86000);
    // Opened elements weigh in with the end speed, the others with the start speed. With the
    // defaults and 100 available, none opened gives 10 * (8600000 / 15000) = 5730 seconds, all
    // opened 21500.
    const int64_t speed = elements.opened * pace.child("reload_speed_end").asIntOr(40) +
                          (elements.available - elements.opened) * pace.child("reload_speed_start").asIntOr(150);
    return speed > 0 ? 10 * (elements.available * time / speed) : 0;
}
}

bool isLightGame()
{
    return isFreeToPlay(Device::instance()->getGameType());
}

uint32_t getLightPower()
{
    return isLightGame() ? config().getInt("initgame_params_light_power") : getLightMaxPower();
}

uint32_t getLightMaxPower()
{
    return config().getInt("lightpower_max_power");
}

void setLightPower(uint32_t power)
{
    const uint32_t former = getLightPower();
    const uint32_t most = getLightMaxPower();
    power = std::min(power, most);
    if (!isLightGame() || power == former)
        return;

    config().setInt("initgame_params_light_power", power);
    // An unchanged power has returned above, so staying at zero isn't counted twice.
    if (power == 0 && config().getBool("glow_tutorial_enable"))
        config().setInt("glow_end_count", config().getInt("glow_end_count") + 1);

    // A timer of 0 means nothing is refilling. One already running is left alone, so spending
    // light doesn't lose the time gathered for the next unit.
    if (power == most)
        setLightTimer(0);
    else if (getLightTimer() == 0 || former == most)
        setLightTimer(currentTime());
    sendEvent("pentagram_power_changed");
}

int getLightPowerPercent()
{
    const uint32_t most = getLightMaxPower();
    // Widened before multiplying so that it can't overflow; rounds down, so 199 of 200 is 99.
    return most > 0 ? static_cast<int>(uint64_t(getLightPower()) * 100 / most) : 0;
}

uint32_t getLightType()
{
    return isLightGame() ? config().getInt("initgame_params_light_type") : 3;
}

uint32_t getLightCost()
{
    return costOf("new");
}

int64_t getLightTimer()
{
    return config().getInt("light_timer");
}

int64_t getLightRechargeTime()
{
    const uint32_t cost = getLightCost();
    // Whole seconds per unit of light: 3600 for a reaction costing 10 gives 360. Zero means no
    // refill, which onTimer checks before recharge divides by it.
    rechargeTime = cost > 0 ? secondsForOneReaction() / cost : 0;
    return rechargeTime;
}

int64_t getLightWaitTime()
{
    const int64_t cost = getLightCost();
    if (cost == 0)
        return 0;
    const int64_t period = rechargeTime < 0 ? getLightRechargeTime() : rechargeTime;
    // Time until the power reaches the next multiple of the cost. With cost 10, power 23, period
    // 60 and a timer set 20 seconds ago: 7 * 60 - 20 = 400.
    const int64_t wait = (cost - getLightPower() % cost) * period + getLightTimer() - currentTime();
    return wait < 0 ? wait + cost * period : wait;
}

int64_t getGhostDelay()
{
    const int found = gameFlow()->countOpenedElements().opened;
    if (found <= 10)
        return 60 * found;
    if (found <= 30)
        return found / 5 * 300;
    // The integer division makes steps of 1800 seconds: 37 found gives 1800, 38 gives 3600, and
    // 200 reaches the 43200 used beyond.
    if (found <= 200)
        return (found - 30) * 23 / 170 * 1800 + 1800;
    return 43200;
}

uint32_t lightCostOfResult(const std::string& element)
{
    if (element.empty())
        return 0;
    const Game* game = gameFlow()->getCurrentGame();
    // Without a current game the element is charged as new.
    return costOf(game && game->getOpenedElements().contains(element) ? "old" : "new");
}

uint32_t lightCostOfResults(const ReactionResult& result)
{
    uint32_t cost = 0;
    for (const std::string& element : result.names)
        cost += lightCostOfResult(element);
    return cost;
}

void startLightTimer(Pentagram& timer)
{
    timer.timeToFull = 0;
    rechargeTime = -1;    // the former player was somewhere else in the game
    getScheduler()->schedule(&timer, timerSeconds, -1);
}

void Pentagram::onTimer(double)
{
    const uint32_t power = getLightPower();
    if (!isLightGame() || power >= getLightMaxPower())
        return;
    if (getLightTimer() == 0)
        setLightTimer(currentTime());    // the first start

    const int64_t elapsed = currentTime() - getLightTimer();
    const int64_t period = getLightRechargeTime();
    if (elapsed < -period)
        setLightTimer(currentTime());    // the clock was put back, and nobody waits longer than for one unit
    if (elapsed < 0 || period <= 0)
        return;    // light may not come back at all

    recharge(elapsed, period);
    // Uses rechargeTime, not period, because recharge may have just computed a new pace.
    timeToFull = (getLightMaxPower() - getLightPower()) * rechargeTime;
}

// Whole units only; the rest of the time counts for the next one.
void Pentagram::recharge(int64_t elapsed, int64_t period)
{
    const int64_t power = getLightPower();
    const int64_t threshold = getEvenPaceStart();
    int64_t gained = elapsed / period;
    if (gained == 0)
        return;

    // Example: power 38, threshold 40, period 10, elapsed 50. Two units take 20 seconds; the other
    // 30 at a new period of 20 give one more, so power ends at 41 with 10 seconds left over. The
    // threshold must be stored first, since the new period is worked out from the stored power.
    if (power < threshold && power + gained >= threshold)
    {
        // From here on a unit takes another time.
        elapsed -= (threshold - power) * period;
        setLightPower(static_cast<uint32_t>(threshold));
        period = getLightRechargeTime();
        gained = threshold - power + (period > 0 ? elapsed / period : 0);
    }
    // Dated back by the remainder, and set before the power because setLightPower clears the timer
    // on reaching the maximum.
    setLightTimer(currentTime() - (period > 0 ? elapsed % period : 0));
    setLightPower(static_cast<uint32_t>(power + gained));
}

void LightDisplay::start()
{
    from = shown = to = getLightPowerPercent();
    animating = false;
}

void LightDisplay::followPower()
{
    from = to;
    to = getLightPowerPercent();
    animating = true;
}

void LightDisplay::update(double elapsedMs)
{
    if (!animating)
        return;
    // The step is a share of the whole span, so a change takes just under three seconds whatever
    // its size.
    const double step = (to - from) * displaySpeed * elapsedMs / 1000;
    // Ordering the bounds lets the same line serve rising and falling power without overshooting.
    shown = std::clamp(shown + step, std::min(from, to), std::max(from, to));
    animating = std::abs(shown - to) > 0.1;
}
