/*
 * Adds the player's progress and closed episodes to the episode menu. Each appearance writes the
 * counts and the picture, then starts an episode if a message asks for one. playEpisode() either
 * starts a package or remembers it in closedPackage and opens a box about it. The answer arrives
 * in dialogClosed(), which may lead back to playEpisode() with the same package.
 */
#include "screens/menus/TreeMainGame.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "media/ImageLoaderThread.h"
#include "ui/Screens.h"
#include "ui/text/SimpleMessageQueue.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

static std::string getProgressPicture()
{
    const GameFlow::ElementCounts found = gameFlow()->countOpenedElements();
    // Whole tenths, rounded down: 7 of 12 gives 70 / 12 = 5 and so "progress_05.png". Nothing
    // available gives 0 instead of a division by zero.
    const int tenths = found.available > 0 ? found.opened * 10 / found.available : 0;
    return formatString("tree_main_game/progress_%02d.png", tenths);
}

void TreeMainGame::loadResources(bool asynchronous)
{
    EpisodeMenu::loadResources(asynchronous);
    // showProgress() works the name out anew, so progress made in between still gets the right
    // picture.
    if (asynchronous)
        preloadImage(getProgressPicture());
}

void TreeMainGame::willAppear()
{
    EpisodeMenu::willAppear();
    showProgress();
    const std::string wanted = getMessageQueue()->getMessage("show_a_msg");
    // Takes the same way as a click, so a package that is still closed brings up the box instead
    // of starting.
    if (!wanted.empty())
        playEpisode(wanted, "crossfade");
}

void TreeMainGame::showProgress()
{
    const GameFlow::ElementCounts found = gameFlow()->countOpenedElements();
    setChildText(*this, "found", false, formatString(localizedText("JOURNEY_FOUND"), found.opened, found.available));
    setChildImage(*this, "chain_progress", getProgressPicture());
}

void TreeMainGame::playEpisode(const std::string& package, const std::string& transition)
{
    const Game* const game = gameFlow()->getGame(package);
    // Unknown names end here, which showEpisodeBox() relies on: it uses the game without checking.
    if (!game)
        return;
    // An episode that was completed can be played again even if its conditions aren't met now.
    if (!game->canBeOpened() && !game->completed)
        return showEpisodeBox(package);
    Application::instance()->queueFirstShowPlanet(package);
    EpisodeMenu::playEpisode(package, transition);
}

// Parts that treasures open

void TreeMainGame::showEpisodeBox(const std::string& package)
{
    closedPackage = package;
    gameFlow()->setCurrentGame(package);
    episodeBox.setNames(gameFlow()->getGame(package)->getEpisode()->needArtifacts);
    fillMessageBox(&episodeBox, this, 0, "", "", "");
}

void TreeMainGame::dialogClosed(Dialog* dialog, DialogTag tag)
{
    // Our box is told apart by its address, since it is opened with the plain tag 0.
    if (dialog != &episodeBox)
        return EpisodeMenu::dialogClosed(dialog, tag);

    const int result = episodeBox.getResult();
    // Left leads to the artifacts, middle tries again and brings the box back if the episode is
    // still closed, and right opens it without them. Other answers leave things as they are.
    if (result == JMessageBox::LeftButton)
        changeLayout("ArtifactsMenu", "crossfade");
    else if (result == JMessageBox::MiddleButton)
        playEpisode(closedPackage, "crossfade");
    else if (result == JMessageBox::RightButton)
        openWithoutArtifacts();
}

void TreeMainGame::openWithoutArtifacts()
{
    const bool isPaid = Device::instance()->getGameType() == PaidGame;
    // The paid game doesn't get as far as charge(). Elsewhere a charge that fails leaves the
    // episode closed.
    if (!isPaid && !sale.charge(config().getInt("mana_for_open_episode")))
        return;
    Game* const game = gameFlow()->getGame(closedPackage);
    // Set and saved before playEpisode(), which checks once more whether the game can be opened.
    game->canOpen = true;
    game->save();
    playEpisode(closedPackage, "crossfade");
}

std::string TreeMainGame::startOver(const std::string& package)
{
    if (package != "main_game")
        return EpisodeMenu::startOver(package);
    GameFlow& flow = *gameFlow();
    for (const std::string& name : flow.packageList.getPackageNames())
        if (Game* const game = flow.getGame(name); game && game->isMainEpisode() && game->isStarted())
            flow.resetGame(name);    // what has never begun doesn't count as started over
    return flow.packageList.mainPackage;
}
