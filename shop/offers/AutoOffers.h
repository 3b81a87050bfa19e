#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/SchedulerTime.h"
#include "core/Singleton.h"

#include <cstdint>
#include <map>
#include <string>

class Commodity;

// Sales that begin by themselves and last for a while: doubled mana, discounts in the shop, or another product in place
// of the one that the player is about to buy.
class AutoOffers : public Singleton<AutoOffers>, public EventListener, public TimerListener, public IReload
{
public:
    enum Kind
    {
        None = -1,
        Discount = 0,
        InAppDiscountX2 = 1,
        InAppManaX2 = 2
    };

    void start();
    void reload() override;
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;

    bool startOffer(const std::string& name, bool showBox);
    void showOfferBox(const std::string& name);
    bool reshowLowManaOffer();                               // for the main menu; false while that offer doesn't run
    bool tryShowSuperOffer(const std::string& inAppName);    // true: shown in place of the purchase
    bool startSuperOffer(const std::string& inAppName);

    int64_t getTimeLeft() const;                             // of the offer that ends first, in seconds; 0: none runs
    int getOfferKind(const std::string& inAppName) const;    // InAppManaX2 or None
    int64_t getOfferEndTime(const std::string& inAppName) const;    // of a super offer, seconds since 1970; or 0
    int getDiscount(const Commodity* commodity) const;              // per cent, never above 0
    std::string addX2Prefix(const std::string& name) const;         // of packs and
    std::string addX2Suffix(const std::string& name) const;         // settings, while doubled mana is possible
};

bool isAnyOfferRunning();
