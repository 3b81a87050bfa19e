#pragma once

#include "ui/widgets/JButton.h"

#include <vector>

// "PromoButtonSelector": shows one of the buttons in it, by chance. <Property key="chance">3</Property> makes one more
// likely. Whichever was clicked stays away for a while, also in the days to come.
class PromoButtonSelector : public JButton, public JButtonDelegate
{
public:
    using JButton::JButton;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void buttonClicked(JButton* button) override;
    bool pickButton();    // another one, where there is another; false: none is due

    Link<JButtonDelegate> outerDelegate;    // hears of clicks, too

private:
    int getChance(JButton& button) const;    // 0 while it is away

    std::vector<JButton*> candidates;    // children
    JButton* current = nullptr;
    bool isCollected = false;
};
