/*
 * Ties the missions on the planet to the unlocking of one hidden picture game. The ids come from
 * that game's list of unlocking elements. Once adopted, a mission calls congratulate() when it
 * ends, which either shows the news of the unlocking or opens a box with the mission's own words.
 * A mission is paid at once in the first case and when the box closes in the second.
 */
#include "product/HOGMissDelegate.h"

#include "core/Config.h"
#include "core/JsonDocument.h"
#include "hog/menu/HOGUnlockGameWidget.h"
#include "hog/model/HOGGameMng.h"
#include "planet/model/PlanetMissionMng.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

#include <algorithm>

namespace
{
const std::string gameId = "hog_game_1";
constexpr DialogTag boxTag = 3;

// Without the game the list is empty, and both loops over it do nothing.
std::vector<std::string> getMissionIds()
{
    const HOGGame* const game = getHOGGames()->getGame(gameId);
    return game ? game->unlockElements : std::vector<std::string>();
}
}

void HOGMissDelegate::addFirstMissions()
{
    if (config().getBool("hog_first_start"))
        return;
    config().setBool("hog_first_start", true);
    for (const std::string& id : getMissionIds())
        getPlanetMissions()->addMission(id, true);
}

void HOGMissDelegate::adoptMissions()
{
    for (const std::string& id : getMissionIds())
        if (PlanetMission* const mission = getPlanetMissions()->findMission(id))
        {
            // The callback keeps this pointer, so the delegate must outlive its use by the
            // missions. Missions added later need another call of adoptMissions().
            mission->onCongratulate = [this](PlanetMission& done) { return congratulate(done); };
            mission->onFillBox = mission->onBoxButton = nullptr;
        }
}

bool HOGMissDelegate::congratulate(PlanetMission& mission)
{
    HOGGameMng& games = *getHOGGames();
    games.checkUnlocks();
    // Counts the missions marked complete, this one included. With two of them the count is 2, and
    // the news waits.
    const bool isLast = std::ranges::count_if(getPlanetMissions()->getMissions(),
                                              [](const auto& entry) { return entry->complete; }) == 1;
    if (games.isUnlockPending(gameId) && isLast)    // whoever follows the news leaves the planet
    {
        games.showUnlockNotice(gameId);
        games.save();
        // Paid here because this path returns before the box whose closing would pay.
        getPlanetMissions()->payMission(mission.id);
        return true;
    }

    // They tell what is still missing.
    const HOGGame* const game = games.getGame(gameId);
    const JsonNodeRef words = mission.settings ? mission.settings->child(mission.id) : JsonNodeRef();
    if (!words || !game || game->isUnlocked())
        return false;
    showMessageBoxOfType(words.child("file").asStringOr("/message_box/message_box_mission_congratulation.xml"), this,
                         boxTag, words.child("msg").asString(),
                         words.child("btn").at(0).asStringOr("MESSAGEBOX_CONTINUE"),
                         words.child("btn").at(1).asString());
    return true;
}

void HOGMissDelegate::dialogShown(Dialog* dialog, DialogTag tag)
{
    if (tag == boxTag && dialog)
        fillHOGUnlockDialog(gameId, *dialog);
}

void HOGMissDelegate::dialogClosed(Dialog*, DialogTag)
{
    // No mission is remembered here, so "mission_id" must still hold the right id when the box
    // closes.
    getPlanetMissions()->payMission(getMessageQueue()->getMessage("mission_id"));
}
