// The player, the goods and the games.
#include "app/GameApplication.h"
#include "game/conversion/SaveConverter.h"
#include "game/profiles/ProfileList.h"
#include "game/state/GameFlow.h"
#include "goods/CommodityManager.h"
#include "goods/NotificationMng.h"
#include "progression/achievements/AchievementsMng.h"
#include "progression/artifacts/ArtifactMng.h"

void GameApplication::loadPlayer()
{
    managers->profiles = managers->keep(std::make_unique<ProfileList>());
    managers->profiles->load();    // first, as it says where the player's settings are
    managers->config.needsSaveConversion = needsSaveConversion;
    managers->config.load();
    applyPlayerSettings();
}

void GameApplication::loadGoods()
{
    managers->commodities = managers->keep(std::make_unique<CommodityManager>());
    managers->commodities->load(getDataPath("shop/commodities.xml"));
}

void GameApplication::loadGames()
{
    managers->gameFlow = managers->keep(std::make_unique<GameFlow>());
    managers->openedElements = &managers->gameFlow->openedElements;
    managers->gameFlow->init();
}

void GameApplication::loadNotifications()
{
    managers->notifications = managers->keep(std::make_unique<NotificationMng>());
}

void GameApplication::loadArtifacts()
{
    managers->artifacts = managers->keep(std::make_unique<ArtifactMng>());
}

void GameApplication::loadAchievements()
{
    managers->achievements = managers->keep(std::make_unique<AchievementsMng>());
}
