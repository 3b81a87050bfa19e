#pragma once

#include "ui/Layout.h"
#include "ui/widgets/JButton.h"

// "PinCode": switches children's mode on and off. The secret is made of four elements, each of which stands for a
// digit. The buttons "element_0" to "element_9" put theirs into the slots "place3" down to "place0". What to do is told
// by "title_0" to switch the mode off, "title_1" to choose a secret and "title_2" to repeat it.
class LayoutPinCode : public Layout, public JButtonDelegate
{
public:
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;

private:
    enum Step
    {
        Verify,
        Choose,
        Confirm,
        Leave
    };

    void dressKeys();
    void begin(Step step);
    void judge();
    void switchChildrenMode(bool on);
    void goOnWith(Step step);    // once the player has seen the last element in its place

    Step step = Choose;
    Step nextStep = Choose;
    double msToNextStep = 0;    // 0: it is the player's turn
    int place = 0;              // the next one to fill
    int entered = 0;
    int chosen = 0;
};
