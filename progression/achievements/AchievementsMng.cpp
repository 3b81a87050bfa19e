/*
 * Keeps the achievements: definitions come from a data file, progress from the player's save. Game
 * events lead to completeAchievement() directly or through the product's checker, and completing
 * one sends an event, posts it, adds a notification and saves. Delayed completions wait in dt,
 * which the timer counts down. Saved entries without a definition are kept apart in
 * unknownAchievements and written back with the rest.
 */
#include "progression/achievements/AchievementsMng.h"

#include "core/Config.h"
#include "core/Paths.h"
#include "core/SchedulerTime.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"
#include "goods/NotificationMng.h"
#include "online/social/SocialPosting.h"
#include "progression/achievements/IAchievementsChecker.h"
#include "ui/WidgetXml.h"

#include <set>
#include <utility>

namespace
{
// The streak lives in the settings under this key and not in the achievements save, so resetAll()
// has to clear it separately.
const char* const discoveriesInARow = "initgame_params_consequent_discoveries";
const char* const luckyStreak = "701332";
constexpr uint32_t streakLength = 5;

// The player goes there more than once.
const std::set<std::string> repeatable = {"go_to_main_game_2", "go_to_main_game_3", "go_to_main_game_4"};

}

AchievementsMng::AchievementsMng()
{
    addToReloadList(this);
    reload();
    for (const char* event :
         {"event_check_achievement", "mana_subtracted", "event_inapp_buy", "event_step_next_episode",
          "event_element_discovered", "event_element_reaction_failed", "event_save_replaced"})
        EventDispatcher::instance().subscribe(event, this);
    getScheduler()->schedule(this, 5, -1);
}

// Loading and saving

void AchievementsMng::reload()
{
    // The definitions must be there first, since load() sorts saved entries by whether their id is
    // defined. Announcing comes last, when the done flags are in place.
    loadDefinitions();
    load();
    announceAll();
}

void AchievementsMng::loadDefinitions()
{
    // reload() can run again, and nothing of the former state may remain.
    achievements.clear();
    unknownAchievements.clear();
    TiXmlDocument document;
    if (!loadXmlDocument(document, getDataPath("data/achievements.xml")))
        return;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Achievement"))
    {
        // An entry whose condition fails gets no definition, so its saved progress ends up in
        // unknownAchievements.
        if (!evaluateCondition(getXmlAttribute(entry, "create_if"), nullptr))
            continue;
        Achievement& achievement = achievements[getXmlAttribute(entry, "openfeintid")];
        achievement.name = getXmlAttribute(entry, "name");
        achievement.desc = getXmlAttribute(entry, "desc");
        achievement.image = getXmlAttribute(entry, "image");
    }
}

void AchievementsMng::load()
{
    // Set before the early return, because save() writes to this path even when there was no save
    // to load.
    path = getSavePath("achievements_save.xml");
    TiXmlDocument document;
    if (!loadSavedXml(document, path, "Achievements"))
        return;

    const TiXmlElement* root = document.RootElement();
    for (auto* entry : getXmlChildren(root, "Achievement"))
    {
        const std::string id = getXmlAttribute(entry, "openfeintid");
        // Progress for an undefined id is kept for the next save(); otherwise it would be lost as
        // soon as anything else is saved.
        Achievement& achievement = (achievements.contains(id) ? achievements : unknownAchievements)[id];
        achievement.done = getXmlAttributeInt(entry, "done") != 0;
        achievement.animationComplete = getXmlAttributeInt(entry, "animationComplete") != 0;
        achievement.dt = getXmlAttributeInt(entry, "dt");
    }

    bool hasNews = false;
    for (auto& [id, achievement] : achievements)
    {
        // What is left is done but not yet told. tellPlayer() sets the flag and the save below
        // records it, so the same news does not come again at the next load.
        if (!achievement.done || achievement.animationComplete)
            continue;
        tellPlayer(achievement);
        hasNews = true;
    }
    if (hasNews)
        save();
}

void AchievementsMng::save()
{
    TiXmlElement root("Achievements");
    for (const AchievementMap* const list : {&achievements, &unknownAchievements})
        for (const auto& [id, achievement] : *list)
        {
            TiXmlElement* entry = addXmlElement(&root, "Achievement");
            entry->SetAttribute("done", achievement.done);
            entry->SetAttribute("animationComplete", achievement.animationComplete);
            entry->SetAttribute("openfeintid", id);
            entry->SetAttribute("dt", achievement.dt);
        }
    saveXml(path, root);
}

// What the player has

const Achievement* AchievementsMng::getAchievement(const std::string& id) const
{
    const auto achievement = achievements.find(id);
    // The pointer leads into the map and is no longer valid after reload(), which clears it.
    return achievement == achievements.end() ? nullptr : &achievement->second;
}

bool AchievementsMng::isAchievementDone(const std::string& id) const
{
    const Achievement* achievement = getAchievement(id);
    return achievement && achievement->done;
}

void AchievementsMng::completeAchievement(int delay, const std::string& id)
{
    const auto found = achievements.find(id);
    // Makes repeated calls harmless: an unknown id or one already done sends no second event or
    // notification.
    if (found == achievements.end() || found->second.done)
        return;

    Achievement& achievement = found->second;
    // A delay in seconds is just noted; onTimer() calls again with 0 when it has run out. Calling
    // with another delay before that restarts the countdown.
    if (delay != 0)
    {
        achievement.dt = delay;
        return;
    }
    // Set before the event goes out, so that listeners given the achievement see it as done.
    achievement.done = true;
    sendEvent("event_achievement", this, &achievement);
    postOpenGraphAchievement(id);
    tellPlayer(achievement);
    // Cleared after the event and the notification, or the test at the top would stop the next
    // visit. Such an achievement is therefore saved as not done.
    if (repeatable.contains(id))
        achievement.done = achievement.animationComplete = false;
    save();
}

void AchievementsMng::tellPlayer(Achievement& achievement)
{
    // Counts as told even when there is no notification manager.
    achievement.animationComplete = true;
    if (NotificationMng* log = getNotifications())
        log->addNotification(
            std::make_unique<NotificationInfo>(achievement.name, achievement.image, "layout", "Achievements"));
}

void AchievementsMng::resetAll()
{
    for (auto& [id, achievement] : achievements)
        achievement.done = achievement.animationComplete = false;
    // Without this the next save would bring the old progress of undefined ids back.
    unknownAchievements.clear();
    config().setInt(discoveriesInARow, 0);
    save();
}

// What the rest of the game hears

// Without a name, as nothing was achieved just now.
void AchievementsMng::announceAll()
{
    for (auto& [id, achievement] : achievements)
    {
        // The name is taken out for the event and put back right after it.
        const std::string name = std::exchange(achievement.name, "");
        sendEvent("event_achievement", this, &achievement);
        achievement.name = name;
    }
}

void AchievementsMng::resendDoneAchievements()
{
    // Sends the done ones alone and with their names, whereas announceAll() sends each achievement
    // without one.
    for (auto& [id, achievement] : achievements)
        if (achievement.done)
            sendEvent("event_achievement", this, &achievement);
}

// What it hears

bool AchievementsMng::onEvent(const Event& event)
{
    // For a step to the next episode the id is made from the game's name: "main_game_2" gives
    // "go_to_main_game_2". Names without a matching achievement do no harm, as
    // completeAchievement() ignores unknown ids.
    if (event.name == "event_check_achievement")
    {
        const auto* line = event.data.as<std::string>();
        runChecker(line ? *line : "");
    }
    else if (event.name == "mana_subtracted")
    {
        // An amount of 30 reaches the checker as "Mana,30".
        if (const auto* amount = event.data.as<uint32_t>())
            runChecker("Mana," + std::to_string(*amount));
    }
    else if (event.name == "event_inapp_buy")
        runChecker("Fan Club Member\n");
    else if (event.name == "event_step_next_episode")
        completeAchievement(0, "go_to_" + gameFlow()->getCurrentGameName());
    else if (event.name == "event_element_discovered")
        countDiscovery();
    else if (event.name == "event_element_reaction_failed")
        config().setInt(discoveriesInARow, 0);
    else if (event.name == "event_save_replaced")
        resendDoneAchievements();
    return false;
}

void AchievementsMng::runChecker(const std::string& line)
{
    // Made anew for each check, by name, so that this class need not know the product's checker.
    // Nothing is checked when none is registered.
    const std::unique_ptr<IAchievementsChecker> checker = createObject<IAchievementsChecker>("achievements_checker");
    if (!checker)
        return;
    const Game* game = gameFlow()->getCurrentGame();
    // Without a current game the checker gets empty maps and can still judge the line.
    checker->check(*this, line, game ? game->getOpenedElements() : Game::ElementMap(),
                   game ? game->getOpenedGroups() : Game::GroupMap());
    // Needed for delayed achievements, since completeAchievement() returns before saving when it
    // merely sets dt.
    save();
}

void AchievementsMng::countDiscovery()
{
    const uint32_t count = config().getInt(discoveriesInARow) + 1;
    config().setInt(discoveriesInARow, count);
    // The fifth discovery in a row completes it. From the sixth on the call has no effect, because
    // the achievement is done.
    if (count >= streakLength)
        completeAchievement(0, luckyStreak);
}

void AchievementsMng::onTimer(double elapsedMs)
{
    bool hasChanged = false;
    for (auto& [id, achievement] : achievements)
    {
        // Zero means that nothing is pending.
        if (achievement.dt == 0)
            continue;
        hasChanged = true;
        // The cast drops the fraction. With dt 12 and runs 5010 ms apart, 6.99 becomes 6 and then
        // 0.99 becomes 0, so it is completed on the second run.
        achievement.dt = static_cast<int>(achievement.dt - elapsedMs / 1000);
        if (achievement.dt >= 1)
            continue;
        // Cleared first, because completeAchievement() saves and would otherwise store a countdown
        // that is over.
        achievement.dt = 0;
        completeAchievement(0, id);
    }
    // Saved on each run with a countdown pending, so that it goes on from there after a restart.
    if (hasChanged)
        save();
}
