/*
 * Shows the current game's "game_status" text or, while that is empty, the progress child in its
 * place; each refresh makes one of the two visible and hides the other.
 */
#include "playfield/statusbar/StatusBarQuestEndMsg.h"

#include "game/state/GameFlow.h"
#include "ui/widgets/Label.h"

void StatusBarQuestEndMsg::willAppear()
{
    Widget::willAppear();
    refresh();
    hearWhileShown({"game_status_change"});
}

bool StatusBarQuestEndMsg::onEvent(const Event& event)
{
    if (event.name == "game_status_change")
        refresh();
    return false;
}

void StatusBarQuestEndMsg::refresh()
{
    const Game* game = gameFlow()->getCurrentGame();
    const std::string status = getPropertyOr(game, "game_status", "");
    setChildText(*this, "text", true, status);
    setChildVisible("text", !status.empty());
    setChildVisible("progress", status.empty());
}
