#include "app/GameApplication.h"
#include "app/StatisticsEventListener.h"
#include "app/setup/Areas.h"
#include "core/Device.h"
#include "core/Services.h"
#include "online/cloud/CloudManager.h"
#include "online/notifications/LocalNotificationManager.h"
#include "online/notifications/RemoteNotificationManager.h"
#include "online/promo/FeaturedManager.h"
#include "online/promo/FullscreenPromoOperator.h"
#include "online/promo/PromoManager.h"
#include "online/promo/UniverseManager.h"
#include "online/server/Networking.h"
#include "online/server/ServerConfig.h"
#include "online/server/StatisticsManager.h"
#include "online/social/CompletionPoster.h"
#include "progression/artifacts/ArtifactMng.h"

#include <optional>

namespace
{
constexpr uint32_t usualConfigInterval = 3600;    // seconds
const char* const advancedSetting = "internal_advanced_configuration";

// Brings the game and its server together: what the server sends, and when the player leaves the window and comes back.
class GameServerLink : public NetworkingDelegate, public EventListener
{
public:
    explicit GameServerLink(GameApplication& application) : application(application), networking(*this)
    {
        Managers& managers = *application.managers;
        managers.config.onReloaded = [this] { networking.requestConfig(); };
        for (const char* event : {"event_application_close", "event_application_return"})
            EventDispatcher::instance().subscribe(event, this);
        listener.emplace(statistics);    // after us, as a return is the first news of its session

        showOtherGames();
        networking.startGame();
        networking.requestConfig();
    }

    void update(double elapsedMs)
    {
        statistics.update(elapsedMs);
        msSinceConfig += elapsedMs;
        const uint32_t interval = config().getInt("config_update_time");
        const bool isDue = msSinceConfig >= (interval ? interval : usualConfigInterval) * 1000.0;
        const bool isSwitched = wantsAdvanced != config().getBool(advancedSetting);
        if (!isDue && !isSwitched)
            return;
        msSinceConfig = 0;
        wantsAdvanced = config().getBool(advancedSetting);
        networking.requestConfig();
    }

    // Replies may come while the rest of the game is still being made.
    void onConfigReceived(const std::string& text) override
    {
        application.addSetupStep(
            [this, text]
            {
                applyServerConfig(text);
                showOtherGames();    // which it may name for the first time
            });
    }
    void onBannersReceived(const std::string& text) override { featured.receive(text); }

    bool onEvent(const Event& event) override
    {
        if (event.name == "event_application_close")
            statistics.onPause();
        else
        {
            statistics.onResume();
            networking.requestReward();
        }
        return false;
    }

private:
    void showOtherGames()
    {
        universe.load();
        universe.downloadImages();
    }

    GameApplication& application;
    Networking networking;
    StatisticsManager statistics;
    FeaturedManager featured;
    UniverseManager universe;
    std::optional<StatisticsEventListener> listener;
    double msSinceConfig = 0;
    bool wantsAdvanced = config().getBool(advancedSetting);
};

// Reminders are for players who have left the window.
class ReminderLink : public EventListener
{
public:
    explicit ReminderLink(GameApplication& application)
        : reminders(
              []
              {
                  const auto [opened, available] = getArtifacts()->countArtifacts();
                  return opened < available;
              })
    {
        reminders.loadConfig(application.getDataPath("data/notifications.xml"));
        reminders.onResume();
        for (const char* event : {"event_application_close", "event_application_return"})
            EventDispatcher::instance().subscribe(event, this);
    }
    bool onEvent(const Event& event) override
    {
        if (event.name == "event_application_close")
            reminders.onPause();
        else
            reminders.onResume();
        return false;
    }

private:
    LocalNotificationManager reminders;
};
}

static void setUpNotifications(GameApplication& application)
{
    Managers& managers = *application.managers;
    if (Device::instance()->hasLocalNotifications())
        application.addSetupStep([&] { managers.keep(std::make_unique<ReminderLink>(application)); });
    if (Device::instance()->hasRemoteNotifications())
        application.addSetupStep([&] { managers.keep(std::make_unique<RemoteNotificationManager>()); });
    application.addCommand("setup_remote_notifications",
                           [](const CommandParameters& parameters)
                           {
                               if (RemoteNotificationManager* const news = getRemoteNotifications())
                                   news->confirmSwitch(parameters[0] == "on", parameters[1]);
                           });
}

void setUpOnline(GameApplication& application)
{
    Managers& managers = *application.managers;
    if (hasGameServer())
        application.addSetupStep(
            [&]
            {
                GameServerLink* const link = managers.keep(std::make_unique<GameServerLink>(application));
                application.addFrameStep([link](double elapsedMs) { link->update(elapsedMs); });
            });
    if (hasFacebookService())
        application.addSetupStep([&] { managers.keep(std::make_unique<CompletionPoster>()); });
    if (hasCloudService())
        application.addSetupStep([&] { managers.keep(std::make_unique<CloudManager>()); });
    setUpNotifications(application);
    if (hasPromotionService())
        application.addSetupStep(
            [&]
            {
                managers.keep(std::make_unique<PromoManager>());
                FullscreenPromoOperator::instance();    // listens from now on
            });
}
