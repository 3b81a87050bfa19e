#pragma once

#include "ui/Layout.h"
#include "ui/animation/EffectorGroup.h"
#include "ui/widgets/JButton.h"

// "PlayMenu": the choice of what to play on narrow screens. The entries in "content_widget" fall into their places.
// When one is clicked it moves to the top and the others leave; the message "PLAY_MENU" with its name lets it come back
// from there. Entries are called "widget_" and the name of their button.
class PlayMenu : public Layout, public JButtonDelegate
{
public:
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;    // "main_game"
    void buttonClicked(JButton* button) override;

private:
    Widget* findEntry(const std::string& button);
    static ofPoint getExit(const Widget& entry, const Widget* chosen);

    EffectorGroup movements;
};
