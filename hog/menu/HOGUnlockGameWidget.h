#pragma once

#include "shop/purchases/UnlockGameWidget.h"

// Tells what it takes to open a locked picture to search. Its descriptor says how, in the property "unlock_params":
// {"game": "hog_game_1", "unlockMsg": "HOG_GARDEN_LOCKED", "sellMode": ["paid"]}, and "info_bkg" names a view of it.
class HOGUnlockGameWidget : public UnlockGameWidget
{
public:
    void init() override;
    bool onEvent(const Event& event) override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;

    std::string getUnlockParams(const std::string& game) const override;
    bool isUnlocked(const std::string& game) const override;
    std::string getGameKind(const std::string& game) const override { return "hog"; }
    void unlockForMana(const std::string& game) override;
    bool isKidsLocked(const JsonDocument& params) const override;
    void offerUnlock(const JsonDocument& params) override;
};

// Shows in a box the elements that the player has still to find for the game, in a row in "elements_containter", and
// the view of the game in "level_picture".
void fillHOGUnlockDialog(const std::string& game, Dialog& box);
