#include "game/state/GameGoods.h"

#include "core/Clock.h"
#include "core/Config.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "media/sound/SoundManager.h"

#include <algorithm>

namespace
{
std::string hintName(int number)
{
    return "hint" + std::to_string(number);
}

bool isMarkingActive(const std::string& key)
{
    const int64_t now = currentTime();
    return now <= config().getInt(key) || now <= config().getInt(key + "_buy");
}
}

int hintCommodityCount(int number)
{
    const Commodity* hint = findCommodity(hintName(number));
    return hint ? static_cast<int>(hint->getAmount()) : 0;
}

void GameGoods::useHint(int number)
{
    if (Commodity* hint = findCommodity(hintName(number)))
    {
        hint->spend(1);
        Game* game = flow.getCurrentGame();
        if (game && game->isMainGame())
        {
            game->set("HINT_USED", intToString(ofToInt(game->get("HINT_USED")) + 1));
            game->save();
        }
        sendEvent("event_hint_use", &flow, hint);
    }
    if (SoundManager* sounds = getSoundManager())
        sounds->playIfEnabled("hint");
}

void GameGoods::rewardEpisode()
{
    if (Commodity* mana = findCommodity("mana"))
        mana->add(config().getInt("initgame_params_new_episode_reward"), false);
}

bool GameGoods::unlockGhostElement(const std::string& name, int cost)
{
    Game* game = flow.getCurrentGame();
    Game::ElementInfo* element = game ? game->getElement(name) : nullptr;
    if (!element || !game->getOpenedElements().contains(name) || game->isElementReady(name))
        return false;

    if (!sale.charge(std::max(cost, 0)))
        return false;

    game->unlockElementNow(name);
    sendEvent("event_element_opened", game, element);
    config().setInt("ghost_element_unlocks_count", config().getInt("ghost_element_unlocks_count") + 1);
    return true;
}

bool isFinalMarkingActive()
{
    return isMarkingActive("initgame_params_final");
}

bool isNonPairedMarkingActive()
{
    return isMarkingActive("initgame_params_nonpaired");
}
