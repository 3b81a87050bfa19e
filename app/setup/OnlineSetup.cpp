#include "app/GameApplication.h"
#include "app/StatisticsEventListener.h"
#include "app/setup/Areas.h"
#include "core/Services.h"
#include "online/cloud/CloudManager.h"
#include "online/server/Networking.h"
#include "online/server/ServerConfig.h"
#include "online/server/StatisticsManager.h"
#include "online/social/CompletionPoster.h"

namespace
{
constexpr uint32_t usualConfigInterval = 3600;    // seconds

// Brings the game and its server together: what the server sends, and when the player leaves the window and comes back.
class GameServerLink : public NetworkingDelegate, public EventListener
{
public:
    explicit GameServerLink(GameApplication& application) : application(application), networking(*this)
    {
        Managers& managers = *application.managers;
        managers.networking = &networking;
        managers.statistics = &statistics;
        managers.config.onReloaded = [this] { networking.requestConfig(); };
        for (const char* event : {"event_application_close", "event_application_return"})
            EventDispatcher::instance().subscribe(event, this);

        networking.startGame();
        networking.requestConfig();
    }

    void update(double elapsedMs)
    {
        statistics.update(elapsedMs);
        msSinceConfig += elapsedMs;
        const uint32_t interval = config().getInt("config_update_time");
        if (msSinceConfig < (interval ? interval : usualConfigInterval) * 1000.0)
            return;
        msSinceConfig = 0;
        networking.requestConfig();
    }

    // Replies may come while the rest of the game is still being made.
    void onConfigReceived(const std::string& text) override
    {
        application.addSetupStep([text] { applyServerConfig(text); });
    }
    void onBannersReceived(const std::string&) override {}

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
    GameApplication& application;
    Networking networking;
    StatisticsManager statistics;
    StatisticsEventListener listener{statistics};
    double msSinceConfig = 0;
};
}

// A player who has found a fault can send us what shows it, with a service code that the server gives out.
static void startCloud(GameApplication& application)
{
    CloudManager* const cloud = application.managers->keep(std::make_unique<CloudManager>());
    application.managers->cloud = cloud;
    if (const uint32_t code = config().getInt("debug_upload_code"); code != 0)
        application.addCodeAction(Application::packCode(code), [cloud] { cloud->startDebugUpload(); });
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
        application.addSetupStep([&] { startCloud(application); });
}
