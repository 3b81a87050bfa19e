#pragma once

#include "screens/menus/EpisodeMenu.h"

// "TreeMainGame": the episodes of the journey. The picture "chain_progress" shows how much of it the player has found.
class TreeMainGame : public EpisodeMenu
{
public:
    void willAppear() override;

protected:
    void playEpisode(const std::string& package, const std::string& transition) override;
    std::string startOver(const std::string& package) override;    // "main_game": all of them

private:
    void showProgress();
};
