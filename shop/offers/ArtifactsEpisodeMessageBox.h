#pragma once

#include "ui/JMessageBox.h"

#include <string>
#include <vector>

// A part of the journey that treasures open: shows those that belong to it, and offers to look for the others, to go on
// without them, or, when all are there, to go on.
class ArtifactsEpisodeMessageBox : public JMessageBox
{
public:
    explicit ArtifactsEpisodeMessageBox(const std::string& layoutFile = "");
    void setNames(const std::vector<std::string>& artifacts) { names = artifacts; }
    void willAppear() override;

private:
    size_t showArtifacts(Widget& content);    // how many the player has
    void offerToPlay();
    void offerToSearch();

    std::vector<std::string> names;
};
