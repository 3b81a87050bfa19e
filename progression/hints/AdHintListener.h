#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/Published.h"

#include <cstdint>
#include <map>
#include <string>

// The data of "EVENT_AD_PRESENCE_REQUEST" and of its answer "EVENT_AD_PRESENCE_RESPONSE": whether there is an
// advertisement for a place.
struct AdPresenceQuery
{
    std::string name;
    bool present = false;
};

// Gives hints for advertisements, as the setting "ad_hints_config" allows, and none for a while after a purchase.
// Whoever has watched one, "event_ad_hint_return" with the good, has the hint used at once.
class AdHintListener : public EventListener, public IReload
{
public:
    AdHintListener();

    void reload() override { settings.clear(); }
    bool isAdAvailable(const std::string& hint);
    void markUsed(const std::string& hint);
    bool onEvent(const Event& event) override;

private:
    struct AdHintSetting
    {
        bool enabled = false;
        uint32_t maxQuantity = 0;
        uint32_t quantity = 0;    // that may be had now
        uint32_t respRate = 0;    // seconds until there is one more
        uint32_t lastUseTime = 0;
    };
    void loadSettings();
    AdHintSetting* findSetting(const std::string& hint);

    std::map<std::string, AdHintSetting> settings;
    Published<AdHintListener> published{this};
};

inline AdHintListener* getAdHints()
{
    return Published<AdHintListener>::get();
}
