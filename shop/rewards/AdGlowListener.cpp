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
    const std::string prefix = "glow:";
    bool isWhole = false;
    const uint32_t count = text.size() > prefix.size() ? stringToUInt(text.substr(prefix.size()), &isWhole) : 0;
    return isWhole ? std::min(count, getLightMaxPower()) : 0;
}

bool AdGlowListener::onEvent(const Event& event)
{
    if (event.name != adWatched || !Application::instance())
        return false;
    if (const auto* const text = event.data.as<std::string>())
        setLightPower(getLightPower() + readReactions(*text) * getLightCost());
    AdPresenceQuery query = {"glow", false};
    sendEvent("EVENT_AD_PRESENCE_REQUEST", nullptr, &query);
    return true;
}
