#pragma once

#include "core/EventDispatcher.h"
#include "core/IReload.h"
#include "core/Published.h"
#include "core/SchedulerTime.h"
#include "ui/WidgetXml.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

class Commodity;
class JMessageBox;
class Layout;

// Sales that begin by themselves and last for a while. As a rule what the player does starts one: doubled mana or a
// discount. In the other mode, the super offers, a purchase gives way to a better one.
class AutoOffers : public EventListener, public TimerListener, public IReload, public OfferList
{
public:
    enum Kind
    {
        None = -1,
        Discount = 0,
        InAppDiscountX2 = 1,
        InAppManaX2 = 2
    };

    AutoOffers();
    ~AutoOffers() override;
    void reload() override;
    bool onEvent(const Event& event) override;
    void onTimer(double elapsedMs) override;

    bool startOffer(const std::string& name, bool showBox);    // a box tells of it as soon as there is nothing else
    void showOfferBox(const std::string& name);
    bool reshowLowManaOffer();                               // for the main menu; false while that offer doesn't run
    bool tryShowSuperOffer(const std::string& inAppName);    // true: it comes in place of the purchase
    bool startSuperOffer(const std::string& inAppName);

    bool isAnyOfferRunning() const override;                        // also one of AutoAction
    int64_t getTimeLeft() const;                                    // until the first offer ends, seconds; 0: none runs
    int getOfferKind(const std::string& inAppName) const;           // InAppManaX2 or None
    int64_t getOfferEndTime(const std::string& inAppName) const;    // of a super offer, seconds since 1970, or 0
    int getDiscount(const Commodity* commodity) const;              // per cent, 0 or below
    // The packs and settings of doubled mana, where that can be on offer
    std::string addX2Prefix(const std::string& name) const;
    std::string addX2Suffix(const std::string& name) const;

private:
    struct OfferTimes
    {
        int64_t start = 0, end = 0;    // seconds since 1970
        bool isRunning() const;
    };
    struct OfferPreset
    {
        int period = 0;    // seconds; 0: there is no such offer
        bool repeat = false;
        std::string inAppInfoId;
        int kind = None;
    };

    void refreshFlags();
    const OfferPreset& getPreset(const std::string& name) const;
    bool isAllowed(const OfferPreset& preset) const;
    bool hasDoubledProduct(const std::string& inAppName) const;
    bool begin(const std::string& key, const OfferPreset& preset, bool isNews = false);
    bool isRunning(const std::string& key) const;
    void checkLowManaOffer();
    void endBoughtOffer(const std::string& storeId);
    void hideEndedOffers(Layout& shop);
    void showInShop(Layout& shop, const std::string& inAppName);
    void show(std::unique_ptr<JMessageBox> box);
    void loadPresets();
    void load();
    void save();

    bool mainMode = false;
    bool superOfferMode = false;
    bool shopPassIdle = false;                          // nothing in the shop has to be hidden any more
    std::string path;                                   // in the folder of the player to whom the offers were made
    std::map<std::string, OfferTimes> runningOffers;    // all that were ever made: most come only once
    std::map<std::string, OfferPreset> presets;
    std::unique_ptr<JMessageBox> box, formerBox;    // that one may still be on its way out
    std::string news;                               // the offer that the player is still to be told of
    Published<AutoOffers> published{this};
};

inline AutoOffers* getAutoOffers()
{
    return Published<AutoOffers>::get();
}

uint32_t reducePrice(uint32_t price, int discount);    // per cent, 0 or below
