#pragma once

#include "core/IReload.h"
#include "core/Published.h"

#include <cstdint>
#include <string>
#include <vector>

struct InAppProduct;

// Whoever has tried to buy mana gets the next larger amount with a bonus for a while.
class AutoAction : public IReload
{
public:
    struct ActionData
    {
        int64_t StartTime = 0;    // seconds since 1970
        std::string id;           // of the product in the store
        std::string infoID;       // and in the settings
        std::string Bonus;        // the pack, as JSON

        int64_t getEndTime() const;
        std::string getBonusPackName() const { return id + "_auto"; }
        bool isRunning() const;
    };

    AutoAction();
    ~AutoAction() override;
    void reload() override;
    void update();                                                     // in every frame
    void onPurchaseEnded(const std::string& storeId);                  // whatever came of it
    const ActionData* findAction(const std::string& storeId) const;    // null when none runs

private:
    std::string pickProduct(const std::string& storeId) const;
    std::string findNextManaProduct(const std::string& storeId) const;
    bool isTaken(const InAppProduct& product) const;
    void startAction(const std::string& storeId);
    std::string makeBonus(const ActionData& action) const;
    void load();
    void save();

    std::string path;    // in the folder of the player whose actions these are
    std::vector<ActionData> actions;
    Published<AutoAction> published{this};
};

int64_t getOfferTimeLeft();    // seconds until the first bonus of a product ends; 0: there is none with an end

inline AutoAction* getAutoAction()
{
    return Published<AutoAction>::get();
}
