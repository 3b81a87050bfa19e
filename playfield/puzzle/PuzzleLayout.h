#pragma once

#include "playfield/landscape/LayoutGroupsLandscape.h"
#include "playfield/puzzle/PuzzleCommon.h"

// "PuzzleLayout": once the puzzle is solved, the left side tells how. While shown it also hears commands as "puzzle";
// "change_pane" opens the hints on the left side and closes them again.
class PuzzleLayout : public PuzzlePlayfield<LayoutGroupsLandscape>
{
public:
    void willAppear() override;
    void didAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;

private:
    void changePane(std::string pane, const std::string& transition);
};
