#pragma once

#include "game/data/ElementTable.h"
#include "screens/credits/CreditsStep.h"
#include "ui/Layout.h"
#include "ui/Preparation.h"
#include "ui/widgets/JButton.h"

// "LayoutCredits": who made what the game is made of. The steps of "credits/credits.xml" follow each other on the child
// "stage", again and again.
class LayoutCredits : public Layout, public JButtonDelegate
{
public:
    ~LayoutCredits() override;

    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;    // "feedback_please" opens the support page

private:
    void loadElements();
    void show(size_t step);
    void showNextStep(double elapsedMs);

    std::vector<std::unique_ptr<Credits::Base>> steps;
    size_t current = 0;
    Preparation next;
    Widget* stage = nullptr;    // one of our children
    ElementTable elements;
    const std::string productText = buildCreditsProductText();

    static std::string buildCreditsProductText();
};
