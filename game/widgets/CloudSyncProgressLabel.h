#pragma once

#include "game/state/GameFlow.h"
#include "ui/Widget.h"

// Tells in three lines what was found in a save: "main_game", "quests" and "puzzles". The player compares two of them.
class CloudSyncProgressLabel : public Widget
{
public:
    using Widget::Widget;

    void setProgress(const GameFlow::MainGameProgress& newProgress);    // a number below 0 is not known
    void willAppear() override;

private:
    void showLine(const std::string& name, int count, const std::string& place);

    GameFlow::MainGameProgress progress;
};
