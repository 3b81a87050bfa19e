#pragma once

#include "ui/widgets/JButton.h"

// "QuorvUniverseWidget": shows its child "universe", which tells of other games, for half a minute now and then, to
// players who are well under way. What else stands there hears of "help_hide", "universe_show" and of their opposites.
class QuorvUniverseWidget : public Widget, public JButtonDelegate
{
public:
    using Widget::Widget;

    void willAppear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;    // it has done its duty

private:
    void tryToShow();
    void show();
    void hide();

    bool isShown = false;
    double elapsed = 0;    // since it was shown or hidden, in milliseconds as the next
    double timeout = 0;
    double showTime = 0;
};

// "QuorvUniverseController": visible once the player is well under way, where other games are to be told of.
class QuorvUniverseController : public Widget
{
public:
    using Widget::Widget;
    void willAppear() override;
};
