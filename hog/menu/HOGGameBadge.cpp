/*
 * Counts the games flagged as new afresh whenever one is unlocked, locked or looked at while the
 * badge is shown, so no running total can go wrong.
 */
#include "hog/menu/HOGGameBadge.h"

#include "hog/model/HOGGameMng.h"

#include <algorithm>

void HOGGameBadge::willAppear()
{
    Badge::willAppear();
    refresh();
    hearWhileShown({"e_hog_game_unlocked", "e_hog_game_locked", "e_hog_reset_flag_new_game"});
}

bool HOGGameBadge::onEvent(const Event&)
{
    refresh();
    return false;
}

void HOGGameBadge::refresh()
{
    const auto isNew = [](const auto& entry) { return entry.second->isNewGame(); };
    setCount(static_cast<int>(std::ranges::count_if(getHOGGames()->getGames(), isNew)));
}
