#include "game/state/Announcements.h"

#include "core/Application.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "goods/NotificationMng.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"

// Null for an episode that opens quietly.
static std::unique_ptr<NotificationInfo> describeUnlocked(const LogicEpisode& episode)
{
    const std::string message = getPropertyOr(&episode, "unlockNotificationMsg", "");
    const std::string name = getPropertyOr(&episode, "gameName", "");
    if (message.empty() || name.empty())
        return nullptr;
    return std::make_unique<NotificationInfo2>(message, name, getPropertyOr(&episode, "unlockNotificationIcon", ""));
}

void announceUnlocked(const LogicEpisode& episode)
{
    if (NotificationMng* notifications = getNotifications())
        notifications->addNotification(describeUnlocked(episode));
}

void withdrawAnnouncement(const LogicEpisode& episode)
{
    NotificationMng* const notifications = getNotifications();
    const auto announcement = describeUnlocked(episode);
    if (!notifications || !announcement)
        return;
    for (const auto& news : notifications->getNotifications())
        if (!news->shown && news->getText() == announcement->getText())
            notifications->markShown(news.get());
}

void showNextLocation()
{
    SimpleMessageQueue* messages = getMessageQueue();
    if (!messages)
        return;
    messages->clearMessages("showLocation");
    const GameFlow& flow = *gameFlow();
    const std::string next = flow.packageList.getNext(flow.getCurrentGameName());
    if (!next.empty())
    {
        messages->addMessage("showLocation", next);
        Application::instance()->queueFirstShowPlanet(next);
    }
}

void processShowLocation()
{
    SimpleMessageQueue* messages = getMessageQueue();
    const std::string package = messages ? messages->getMessage("showLocation") : "";
    const Game* const game = gameFlow()->getCurrentGame();
    if (package.empty() || !game || package != game->getPackageName())
        return;

    const std::string name = getPropertyOr(game->getEpisode(), "gameName", "");
    showMessageBox(nullptr, 0, formatString(localizedText("SWITCHED_TO_EPISODE").c_str(), localizedText(name)),
                   "MESSAGEBOX_CONTINUE");
}
