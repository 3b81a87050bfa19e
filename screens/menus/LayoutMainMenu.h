#pragma once

#include "ui/JMessageBox.h"
#include "ui/Layout.h"
#include "ui/widgets/JButton.h"

// "LayoutMainMenu": the first screen. What its buttons do is written in its layout; here the rest of the game hears of
// the clicks that matter to it, by the names of the buttons.
class LayoutMainMenu : public Layout, public JButtonDelegate
{
public:
    void willAppear() override;
    bool mouseMoved(const ofPoint& point) override;
    void buttonClicked(JButton* button) override;

private:
    void makeOffer();

    std::unique_ptr<JMessageBox> offerBox;
    bool preparesPlayfield = false;
};
