#include "core/Config.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "goods/ManaSale.h"
#include "goods/NotificationMng.h"
#include "media/sound/SoundManager.h"

#include <algorithm>

// What play spends and earns.

namespace
{
std::string hintName(int number)
{
    return "hint" + std::to_string(number);
}

// Null for an episode that opens quietly.
std::unique_ptr<NotificationInfo> describeUnlocked(const LogicEpisode& episode)
{
    const std::string message = getPropertyOr(&episode, "unlockNotificationMsg", "");
    const std::string name = getPropertyOr(&episode, "gameName", "");
    if (message.empty() || name.empty())
        return nullptr;
    return std::make_unique<NotificationInfo2>(message, name, getPropertyOr(&episode, "unlockNotificationIcon", ""));
}
}

int hintCommodityCount(int number)
{
    const Commodity* hint = findCommodity(hintName(number));
    return hint ? static_cast<int>(hint->getAmount()) : 0;
}

void GameFlow::useHint(int number)
{
    if (Commodity* hint = findCommodity(hintName(number)))
    {
        hint->spend(1);
        Game* game = getCurrentGame();
        if (game && game->isMainGame())
        {
            game->set("HINT_USED", intToString(ofToInt(game->get("HINT_USED")) + 1));
            game->save();
        }
        sendEvent("event_hint_use", this, hint);
    }
    if (SoundManager* sounds = getSoundManager())
        sounds->playIfEnabled("hint");
}

void GameFlow::rewardEpisode()
{
    if (Commodity* mana = findCommodity("mana"))
        mana->add(config().getInt("initgame_params_new_episode_reward"), false);
}

void GameFlow::announceUnlocked(const LogicEpisode& episode)
{
    if (NotificationMng* notifications = getNotifications())
        notifications->addNotification(describeUnlocked(episode));
}

// Whoever plays it needn't be told any more that it is open.
void GameFlow::withdrawAnnouncement(const LogicEpisode& episode)
{
    NotificationMng* const notifications = getNotifications();
    const auto announcement = describeUnlocked(episode);
    if (!notifications || !announcement)
        return;
    for (const auto& news : notifications->getNotifications())
        if (!news->shown && news->getText() == announcement->getText())
            notifications->markShown(news.get());
}

bool GameFlow::unlockGhostElement(const std::string& name, int cost)
{
    Game* game = getCurrentGame();
    Game::ElementInfo* element = game ? game->getElement(name) : nullptr;
    if (!element || !game->getOpenedElements().contains(name) || game->isElementReady(name))
        return false;

    static ManaSale sale;
    if (!sale.charge(std::max(cost, 0)))
        return false;

    game->unlockElementNow(name);
    sendEvent("event_element_opened", game, element);
    config().setInt("ghost_element_unlocks_count", config().getInt("ghost_element_unlocks_count") + 1);
    return true;
}
