#pragma once

#include "goods/ManaSale.h"
#include "screens/menus/EpisodeMenu.h"
#include "shop/offers/ArtifactsEpisodeMessageBox.h"

// "TreeMainGame": the episodes of the journey. The picture "chain_progress" shows how much of it the player has found.
// Some parts are opened by treasures: whoever lacks them can still go on.
class TreeMainGame : public EpisodeMenu
{
public:
    void loadResources(bool asynchronous) override;
    void willAppear() override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

protected:
    void playEpisode(const std::string& package, const std::string& transition) override;
    std::string startOver(const std::string& package) override;    // "main_game": all of them

private:
    void showProgress();
    void showEpisodeBox(const std::string& package);
    void openWithoutArtifacts();

    ArtifactsEpisodeMessageBox episodeBox;
    std::string closedPackage;    // that the box is about
    ManaSale sale;
};
