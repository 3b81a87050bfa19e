#include "playfield/puzzle/PuzzleLayout.h"

#include "core/Log.h"
#include "game/state/GameFlow.h"
#include "ui/widgets/PaneControllerWidget.h"

void PuzzleLayout::willAppear()
{
    PuzzlePlayfield::willAppear();
    answerWhileShown("puzzle");
}

void PuzzleLayout::didAppear()
{
    PuzzlePlayfield::didAppear();
    const Game* current = gameFlow()->getCurrentGame();
    const std::string pane = current && current->completed ? "log_panel" : "game";
    const auto* left = findChildOf<PaneControllerWidget>("left");
    if (left && !left->isPaneOpen(pane))    // asked for again, the log would close
        handleCommand("left_pane", {pane});
}

bool PuzzleLayout::handleCommand(const std::string& name, const std::vector<std::string>& params)
{
    if (name != "change_pane")
        return PuzzlePlayfield::handleCommand(name, params);
    changePane(params.empty() ? "hints" : params[0], params.size() > 1 ? params[1] : "");
    return true;
}

void PuzzleLayout::changePane(std::string pane, const std::string& transition)
{
    auto* left = findChildOf<PaneControllerWidget>("left");
    if (!left)
        return ofLog(OF_WARNING, "screen %s: no side \"left\" for \"%s\"", layoutId, pane);
    if (pane == "hints" && left->isPaneOpen(pane))
        pane = "back";
    left->switchPane(pane, transition);
}
