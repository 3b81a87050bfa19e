#pragma once

#include "core/EventDispatcher.h"
#include "ui/Layout.h"

// "MiniGamesMenu": the way to the match games, with the best score of each. Commands: "layout" with a screen or "back",
// "play" with a game's screen, "reset" with the name of a widget whose properties "game" and "msg" tell that screen and
// what to ask before the game starts over.
class MiniGamesMenu : public Layout, public DialogDelegate, public EventListener
{
public:
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    bool onEvent(const Event& event) override;

private:
    void refresh();
    void askToReset(const std::string& widgetName);

    std::string pendingGame;
};
