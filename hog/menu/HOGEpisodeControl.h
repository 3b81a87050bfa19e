#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JButton.h"

class HOGGame;

// "HOGEpisodeControl": the card of the game whose id is its name. Its button "game" plays it, and "icon_buy" shows
// while it is locked.
class HOGEpisodeControl : public Widget, public JButtonDelegate, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    void didAppear() override;    // the player has seen the game
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;

private:
    HOGGame* getGame() const;    // null when there is none
    void refresh();
};
