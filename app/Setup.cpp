#include "app/GameApplication.h"

// Everything that the splash can do without, in the order in which one needs the other.
void GameApplication::setupStage2()
{
    addSetupStep([this] { loadLanguage(); });
    addSetupStep([this] { loadQuotes(); });
    addSetupStep([this] { managers->fonts.rebuild(managers->localization->getCurrentLanguage()); });
    addSetupStep([this] { managers->sounds.load(getDataPath("sounds/sounds.xml")); });
    addSetupStep([this] { managers->music.load(getDataPath("sounds/music.xml")); });
    addSetupStep([this] { loadGoods(); });
    addSetupStep([this] { loadGames(); });
    addSetupStep([this] { loadNotifications(); });
    addSetupStep([this] { loadArtifacts(); });
    addSetupStep([this] { runSaveConversion(false); });
    addSetupStep([this] { loadAchievements(); });
    addSetupStep([this] { loadGroupPictures(); });
    addSetupStep([this] { loadElementPictures(); });
    addSetupStep([this] { startProduct(); });
    addSetupStep([this] { addPlayCommands(); });
    addSetupStep(
        [this]
        {
            getCommandHandlerRegistry()[""] = this;
            changeLayout("MainMenu");
            sendEvent("event_application_launch", this);
        });
}
