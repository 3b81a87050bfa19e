/*
 * Keeps a stock of advertised hints for each good, refills it by elapsed time and hands one over
 * when an advertisement has been watched. Each query first lays the config JSON over the stored
 * settings, so a member that the JSON names replaces the running value and one it leaves out keeps
 * it. On the return event the good is added first, then the stock is charged, and only then goes
 * out the event that has the hint used.
 */
#include "progression/hints/AdHintListener.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "goods/CommodityManager.h"

#include <algorithm>

namespace
{
uint32_t now()
{
    return static_cast<uint32_t>(systemSeconds());
}

uint32_t readNumber(JsonNodeRef setting, const char* member, uint32_t former)
{
    // A negative number counts as 0; the cast alone would turn -1 into 4294967295.
    const JsonNodeRef value = setting.child(member);
    return value ? static_cast<uint32_t>(std::max<int64_t>(value.asInt(), 0)) : former;
}

// Whoever has bought something is left in peace for a while, and some kinds of the game never advertise.
bool isPauseOver()
{
    const int type = Device::instance()->getGameType();
    const bool advertises = type == FreeGame || type == PaidGame || isFreeToPlay(type);
    return advertises &&
           now() - config().getInt("last_inapp_time") > config().getInt("ad_hint_inapp_inactive_interval");
}
}

AdHintListener::AdHintListener()
{
    addToReloadList(this);
    for (const char* event : {"event_ad_hint_return", "event_inapp_buy"})
        EventDispatcher::instance().subscribe(event, this);
}

void AdHintListener::loadSettings()
{
    const JsonDocument document(config().getString("ad_hints_config"));
    for (const JsonNodeRef hint : document.root().children())
    {
        AdHintSetting& setting = settings[hint.name()];
        setting.enabled = readNumber(hint, "enabled", setting.enabled) != 0;
        setting.maxQuantity = readNumber(hint, "max_quantity", setting.maxQuantity);
        setting.quantity = readNumber(hint, "quantity", setting.quantity);
        setting.respRate = readNumber(hint, "resp_rate", setting.respRate);
        // A time of 0 stands for this moment, so nothing has been regained yet.
        if (hint.child("last_use_time"))
            setting.lastUseTime = readNumber(hint, "last_use_time", 0) ? readNumber(hint, "last_use_time", 0) : now();
    }
}

AdHintListener::AdHintSetting* AdHintListener::findSetting(const std::string& hint)
{
    loadSettings();
    const auto setting = settings.find(hint);
    return setting == settings.end() ? nullptr : &setting->second;
}

bool AdHintListener::isAdAvailable(const std::string& hint)
{
    AdHintSetting* const setting = findSetting(hint);
    if (!setting)
        return false;
    // With a rate of 3600 and a last use 7200 seconds ago, 2 are regained. A rate of 0 regains
    // nothing and must not reach the division.
    const uint64_t regained = setting->respRate > 0 ? (now() - setting->lastUseTime) / setting->respRate : 0;
    setting->quantity = static_cast<uint32_t>(std::min<uint64_t>(setting->quantity + regained, setting->maxQuantity));
    return setting->enabled && setting->quantity != 0 && isPauseOver();
}

void AdHintListener::markUsed(const std::string& hint)
{
    AdHintSetting* const setting = findSetting(hint);
    if (!setting)
        return;
    // Takes nothing from an empty stock, as the unsigned number would wrap around.
    setting->quantity -= setting->quantity != 0;
    setting->lastUseTime = now();
}

bool AdHintListener::onEvent(const Event& event)
{
    const auto* const hint = event.data.as<std::string>();
    if (event.name == "event_inapp_buy")
        config().setInt("last_inapp_time", now());
    // Stays null for a purchase, for data that is no string and for an unknown good, all of which
    // end as not handled.
    Commodity* const good = event.name == "event_ad_hint_return" && hint ? findCommodity(*hint) : nullptr;
    if (!good)
        return false;
    good->add(1, false);
    markUsed(*hint);
    sendTextEvent("event_artifact_use_hint", this, *hint);
    return true;
}
