#pragma once

#include "core/IReload.h"

#include <cstdint>
#include <string>
#include <vector>

// After a purchase another mana product brings more for a while.
class AutoAction : public IReload
{
public:
    struct ActionData
    {
        int32_t StartTime = 0;    // seconds since 1970
        std::string id;           // the product's store id
        std::string infoID;       // its name in the settings
        std::string Bonus;        // the pack, as JSON

        int64_t getEndTime() const;
        std::string getBonusPackName() const { return id + "_auto"; }
        bool isRunning() const;
    };

    AutoAction();
    ~AutoAction() override;
    void reload() override;
    void update();    // in every frame
    void onPurchaseEnded(const std::string& storeId);
    const ActionData* findAction(const std::string& storeId) const;    // null when none runs

private:
    std::vector<ActionData> actions;
};

int64_t getOfferTimeLeft();    // seconds until the first bonus of a product ends; 0: none has an end
