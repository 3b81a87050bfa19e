/*
 * Swaps two children according to whether the current game is completed, and leads on to the next
 * episode. The choice is made when the widget appears. A command and an event both end in
 * goToNextEpisode().
 */
#include "playfield/widgets/NextEpisodeWidget.h"

#include "game/state/GameFlow.h"
#include "playfield/Playfield.h"

void NextEpisodeWidget::willAppear()
{
    Widget::willAppear();
    updateButtons();
    answerWhileShown("next_episode");
    hearWhileShown({"e_next_episode"});
}

void NextEpisodeWidget::updateButtons()
{
    const Game* game = gameFlow()->getCurrentGame();
    Widget* base = findChild(getPropertyOr(this, "base", "hints"));
    Widget* next = findChild(getPropertyOr(this, "next", "next_episide"));
    if (!game || !base || !next)
        return;
    base->setVisible(!game->completed);
    next->setVisible(game->completed);
}

bool NextEpisodeWidget::handleCommand(const std::string& name, const std::vector<std::string>&)
{
    if (name != "next")
        return false;
    goToNextEpisode();
    return true;
}

bool NextEpisodeWidget::onEvent(const Event&)
{
    goToNextEpisode();
    return false;
}

void NextEpisodeWidget::goToNextEpisode()
{
    const bool evenIfClosed = true;
    // The leading colons call the free function, which the method of the same name would hide.
    // When it returns false, the current layout is told to go back instead.
    if (gameFlow()->getCurrentGame() && !::goToNextEpisode("", evenIfClosed))
        dispatchCommand(Command("back", {""}, "cur_layout"));
}
