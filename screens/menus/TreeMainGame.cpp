#include "screens/menus/TreeMainGame.h"

#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"

void TreeMainGame::willAppear()
{
    EpisodeMenu::willAppear();
    showProgress();
    const std::string wanted = Application::instance()->getMessageQueue()->getMessage("show_a_msg");
    if (!wanted.empty())
        playEpisode(wanted, "crossfade");
}

void TreeMainGame::showProgress()
{
    auto* const picture = findChildOf<JImage>("chain_progress");
    if (!picture)
        return;
    const GameFlow::ElementCounts found = gameFlow()->countOpenedElements();
    const int tenths = found.available > 0 ? found.opened * 10 / found.available : 0;
    picture->setImagePath(formatString("tree_main_game/progress_%02d.png", tenths));
}

void TreeMainGame::playEpisode(const std::string& package, const std::string& transition)
{
    const Game* const game = gameFlow()->getGame(package);
    if (!game)
        return;
    if (!game->canBeOpened())
    {
        Application::instance()->showMessageBox(nullptr, 0, "ART_IS_LOCKED_MSG", "DISMISS");
        return;
    }
    Application::instance()->queueFirstShowPlanet(package);
    EpisodeMenu::playEpisode(package, transition);
}

std::string TreeMainGame::startOver(const std::string& package)
{
    if (package != "main_game")
        return EpisodeMenu::startOver(package);
    GameFlow& flow = *gameFlow();
    for (const std::string& name : flow.packageList.getPackageNames())
        if (const Game* const game = flow.getGame(name); game && game->isMainEpisode())
            flow.resetGame(name);
    return flow.packageList.mainPackage;
}
