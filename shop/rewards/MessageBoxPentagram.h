#pragma once

#include "core/EventDispatcher.h"
#include "goods/ManaSale.h"
#include "ui/JMessageBox.h"

#include <cstdint>
#include <string>

// Shown when there isn't light enough for a reaction: for how many it lasts and when there is more. "button_1" and
// "button_bottom" show an advertisement for some, "button_2" sells some and "button_3" the everlasting light for mana,
// "button_4" waits. It goes by itself when the light is full.
class MessageBoxPentagram : public JMessageBox, public EventListener
{
public:
    MessageBoxPentagram();

    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;

private:
    void readOffers();
    void refreshTexts();
    void refreshAdButtons();
    void askForAd();
    bool buy(const std::string& button);    // false: there isn't mana enough

    bool isAdAvailable = false;
    int glowPerAd = 1;    // reactions' worth of light
    int glowPerPurchase = 4;
    uint32_t purchasePrice = 200, light3Price = 0;
    double msToAdRequest = 0;
    int64_t shownWait = -1;
    uint32_t shownPower = 0;
    ManaSale sale;
};
