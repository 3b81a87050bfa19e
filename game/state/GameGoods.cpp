#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"
#include "media/sound/SoundManager.h"
#include "ui/Dialog.h"
#include "ui/JMessageBox.h"

#include <utility>

// What play spends and earns.

namespace
{
std::string hintName(int number)
{
    return "hint" + std::to_string(number);
}

// Leads whoever is short of mana to where it can be bought.
class GotoBankHandler : public DialogDelegate
{
public:
    void dialogClosed(Dialog* dialog, DialogTag) override
    {
        const auto* box = dynamic_cast<JMessageBox*>(dialog);
        if (box && box->getResult() == JMessageBox::LeftButton)
            Application::instance()->changeLayout("ShopMoney");
    }
};

void offerMana()
{
    static GotoBankHandler handler;
    if (Device::instance()->hasInAppSupport())
        Application::instance()->showMessageBox(&handler, 0, "ENOUGH_MANA", "MESSAGEBOX_YES", "MESSAGEBOX_CANCEL");
    else
        Application::instance()->showMessageBox(&handler, 0, "SHOP_NO_MANA", "MESSAGEBOX_CANCEL");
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
    if (SoundManager* sounds = Application::instance()->getSoundManager())
        sounds->playIfEnabled("hint");
}

void GameFlow::rewardEpisode()
{
    if (Commodity* mana = findCommodity("mana"))
        mana->add(config().getInt("initgame_params_new_episode_reward"), false);
}

void GameFlow::announceUnlocked(const LogicEpisode& episode)
{
    const std::string message = getPropertyOr(&episode, "unlockNotificationMsg", "");
    const std::string name = getPropertyOr(&episode, "gameName", "");
    NotificationMng* notifications = Application::instance()->getNotifications();
    if (notifications && !message.empty() && !name.empty())
        notifications->addNotification(
            std::make_unique<NotificationInfo2>(message, name, getPropertyOr(&episode, "unlockNotificationIcon", "")));
}

bool GameFlow::unlockGhostElement(const std::string& name, int cost)
{
    Game* game = getCurrentGame();
    Commodity* mana = findCommodity("mana");
    Game::ElementInfo* element = game ? game->getElement(name) : nullptr;
    if (!mana || !element || !game->getOpenedElements().contains(name) || game->isElementReady(name))
        return false;

    if (std::cmp_less(mana->getAmount(), cost) && !config().getBool("mana_unlimited_purchased"))
    {
        offerMana();
        return false;
    }

    mana->spend(cost);
    game->unlockElementNow(name);
    sendEvent("event_element_opened", game, element);
    config().setInt("ghost_element_unlocks_count", config().getInt("ghost_element_unlocks_count") + 1);
    return true;
}
