/*
 * Gives a free hint some time after the last one is used, for the kinds that have an interval.
 * update drives this in every frame: while needsRecharge holds, it sets the due time in a setting,
 * waits for it and then adds one hint. Any hint that arrives earlier clears the due time, so the
 * next wait starts afresh.
 */
#include "goods/CommodityHint.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Strings.h"
#include "goods/NotificationMng.h"
#include "media/sound/SoundManager.h"

std::string CommodityHint::getRechargeKey() const
{
    // Takes what follows the last underscore: "some_hint1" gives "hint1_timeout". Without an
    // underscore rfind gives npos, which becomes 0 after adding 1, so the whole key is used.
    return freeKey.substr(freeKey.rfind('_') + 1) + "_timeout";
}

int64_t CommodityHint::getRechargeInterval() const
{
    // The kind is told by info.name, so the interval is 0 until the info is loaded.
    const bool freeToPlay = isFreeToPlay(Device::instance()->getGameType());
    if (info.name == "hint1")
        return freeToPlay ? 600 : 60;
    if (info.name == "hint2")
        return freeToPlay ? 0 : 600;
    if (info.name == "hint3")    // a gift to the players of this one store
        return toUpper(Device::instance()->getStore()) == "TORVEX" ? 86400 : 0;
    return 0;
}

bool CommodityHint::needsRecharge() const
{
    return getAmount() == 0 && getRechargeInterval() != 0;
}

int64_t CommodityHint::getRechargeTime() const
{
    return config().getInt(getRechargeKey());
}

void CommodityHint::add(uint32_t amount, bool bought)
{
    // Must come before the amount grows, because needsRecharge is false as soon as there is a
    // hint.
    if (amount != 0 && needsRecharge())
        config().setInt(getRechargeKey(), 0);
    CommodityInConfig::add(amount, bought);
}

void CommodityHint::update()
{
    if (!needsRecharge())
        return;

    const int64_t now = currentTime();
    const int64_t time = getRechargeTime();
    const int64_t latest = now + getRechargeInterval();
    // With an interval of 600 and a clock at 1000, a due time of 5000 lies beyond 1600 and is
    // pulled back to 1600, so nobody waits longer than one interval.
    if (time == 0 || time > latest)    // it starts now, or the clock was put back
        config().setInt(getRechargeKey(), static_cast<uint32_t>(latest));
    else if (time <= now)
    {
        // This is the add of this class, so it also resets the due time to 0.
        add(1, false);
        announceRecharged();
    }
}

void CommodityHint::announceRecharged() const
{
    playSoundIfEnabled("hint_recharged");
    if (NotificationMng* log = getNotifications())
    {
        // Cuts "hint" off the name, so "hint1" gives "/hint/hint_1_recharged.png". Only names with
        // an interval get here, and they all begin with these four letters.
        const std::string icon = "/hint/hint_" + info.name.substr(4) + "_recharged.png";
        log->addNotification(std::make_unique<NotificationInfo>("HINT_RECHARGED", icon));
    }
}
