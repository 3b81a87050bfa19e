/*
 * Adds light when the event of a watched advertisement arrives, then asks whether another one is
 * available. The same constant is used to subscribe and to check the event, so the two can't drift
 * apart.
 */
#include "shop/rewards/AdGlowListener.h"

#include "core/Application.h"
#include "core/Strings.h"
#include "game/state/Light.h"
#include "progression/hints/AdHintListener.h"

#include <algorithm>

static const char* const adWatched = "event_ad_glow_return";

AdGlowListener::AdGlowListener()
{
    EventDispatcher::instance().subscribe(adWatched, this);
}

// Only a whole number counts, up to as much as there is room for.
static uint32_t readReactions(const std::string& text)
{
    // The minimum keeps substr from throwing when the text is shorter than the prefix.
    const std::string prefix = "glow:", number = text.substr(std::min(text.size(), prefix.size()));
    // A sign or a point makes the result 0: "glow:-3" adds nothing, "glow:3" the cost of three
    // reactions.
    const bool isWhole = number.find_first_not_of("0123456789") == std::string::npos;
    return isWhole ? std::min(stringToUInt(number), getLightMaxPower()) : 0;
}

bool AdGlowListener::onEvent(const Event& event)
{
    if (event.name != adWatched || !Application::instance())
        return false;
    if (const auto* const text = event.data.as<std::string>())
        setLightPower(getLightPower() + readReactions(*text) * getLightCost());
    // The query is a local variable, so the pointer to it must not be used after onEvent returns.
    AdPresenceQuery query = {"glow", false};
    sendEvent("EVENT_AD_PRESENCE_REQUEST", nullptr, &query);
    return true;
}
