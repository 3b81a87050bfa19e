// The texts of the game in the player's language.
#include "app/GameApplication.h"
#include "ui/dialogs/WaitScreen.h"

void GameApplication::loadLanguage()
{
    Localization* localization = Localization::instance();
    if (!localization)
        localization = managers->keep(std::make_unique<Localization>(getDataPath("localization"), "EN"));

    const auto& available = localization->getAvailableLanguages();
    std::string code = localization->resolveLanguage(managers->config.getString("options_language"));
    if (!available.contains(code))
        code = available.contains("EN") || available.empty() ? "EN" : *available.begin();
    localization->setLanguage(code);
}

void GameApplication::loadQuotes()
{
    managers->texts.clear();
    loadLanguageTexts(managers->texts);
}

void GameApplication::queueLanguageChange(bool showWaitScreen)
{
    setupQueue.restart();
    if (showWaitScreen)
        addSetupStep(
            [this]
            {
                if (WaitScreen* const screen = getWaitScreen())
                    screen->show();
            });
    addSetupStep([this] { loadLanguage(); });
    addSetupStep([this] { loadQuotes(); });
    addSetupStep([this] { managers->fonts.rebuild(Localization::instance()->getCurrentLanguage()); });
    addSetupStep([] {});    // a frame with the new texts, before the wait screen goes
    if (showWaitScreen)
        addSetupStep(
            [this]
            {
                if (WaitScreen* const screen = getWaitScreen())
                    screen->hide();
            });
}
