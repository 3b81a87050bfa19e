/*
 * Shows whether a game is locked and starts it on a click, looking the game up by the widget's
 * name each time.
 */
#include "hog/menu/HOGEpisodeControl.h"

#include "hog/model/HOGGameMng.h"

HOGGame* HOGEpisodeControl::getGame() const
{
    return getHOGGames()->getGame(getName());
}

void HOGEpisodeControl::willAppear()
{
    Widget::willAppear();
    if (auto* button = findChildOf<JButton>("game"))
        button->delegate = this;
    refresh();
    hearWhileShown({"e_hog_game_unlocked", "e_hog_game_locked"});
}

void HOGEpisodeControl::didAppear()
{
    Widget::didAppear();
    refresh();
}

void HOGEpisodeControl::refresh()
{
    HOGGame* game = getGame();
    if (!game)
        return;
    const bool locked = !game->isUnlocked();
    setChildVisible("icon_buy", locked);
    if (auto* button = findChildOf<JButton>("game"))
        button->setState(locked ? "disabled" : "");
    // The refresh before the card appears must not count as seen; the one in didAppear() does.
    if (isOnScreen())
        game->resetNewFlag();
}

void HOGEpisodeControl::buttonClicked(JButton*)
{
    // Locked games get here too, as their "disabled" button still passes on clicks.
    playHOGGame(getName());
}

bool HOGEpisodeControl::onEvent(const Event&)
{
    refresh();
    return false;
}
