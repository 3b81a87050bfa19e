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
    for (const char* event : {"e_hog_game_unlocked", "e_hog_game_locked"})
        EventDispatcher::instance().subscribe(event, this);
}

void HOGEpisodeControl::didAppear()
{
    Widget::didAppear();
    refresh();
}

void HOGEpisodeControl::didDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::didDisappear();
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
    if (isOnScreen())
        game->resetNewFlag();
}

void HOGEpisodeControl::buttonClicked(JButton*)
{
    playHOGGame(getName());
}

bool HOGEpisodeControl::onEvent(const Event&)
{
    refresh();
    return false;
}
