#pragma once

#include "goods/BonusPack.h"
#include "goods/ManaSale.h"
#include "shop/rewards/FortuneSpin.h"
#include "ui/Layout.h"
#include "ui/widgets/JButton.h"

#include <cstdint>
#include <string>
#include <vector>

// A prize that the wheel may offer: a good, "_JACKPOT_" (a star), "_CHEST_" (a pack) or "_SPIN_" (a free turn).
struct FortuneSlot
{
    std::string name;
    int quantity = 1;
    int appearProb = 10;    // its weight when the wheel is filled
    int chooseProb = 10;    // and when it is turned
};
bool isFreeSpinWaiting();

// "MessageBoxFortune": the fortune wheel. Each time it is shown, eight prizes are drawn from the setting
// "fortune_wheel_slots". A turn costs mana; one is free each time that a while has gone. Stars are collected; three
// make the jackpot, and whoever leaves is paid for fewer.
class MessageBoxFortune : public Layout, public JButtonDelegate
{
public:
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    void update(double elapsedMs) override;
    void onBack() override;
    void buttonClicked(JButton* button) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    struct PlacedSlot : FortuneSlot
    {
        int sector = 0;
    };

    std::vector<FortuneSlot> readSlots();    // and what the jackpot and the chest bring
    void fillWheel(std::vector<FortuneSlot> pool);
    void showSlot(const PlacedSlot& slot);
    void showJackpotStars();
    void refreshSpinButtons();
    void turnWheel();    // as far as the spin is
    void startSpin(int winner);
    int pickWinner() const;
    void playWinAnimation();
    void giveSpinReward();
    void giveGood(const std::string& name, int quantity);
    void payJackpot();

    std::vector<PlacedSlot> wheelSlots;
    int winningIndex = -1;
    FortuneSpin spin;
    double spinMs = 0;    // that are still to be stepped through
    int jackpotStars = 0;
    int jackpotMana[3] = {10, 100, 1000};    // for one, two and three stars
    std::string chestPackName;
    BonusPack rewardPack;
    std::string countdownFormat;
    int64_t shownWait = -1;
    ManaSale sale;
};
