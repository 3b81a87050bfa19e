// How much memory the game takes where there is much to see, without a graphics card, for a player who has found
// everything: after a while on each screen, and at most on the way there.
#include "app/TestGame.h"
#include "game/state/GameFlow.h"
#include "planet/model/PlanetLogic.h"
#include "robot/RobotPlayer.h"

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

namespace
{
const std::string lastFind = "B52";    // without it the journey would be over

void findEverything(const fs::path& home)
{
    TestGame game((fs::path(PROGRAM).parent_path() / "data").string());
    GameFlow& flow = *gameFlow();
    for (const std::string& package : flow.packageList.getChain(flow.packageList.mainPackage, true))
    {
        Game& part = *flow.getGame(package);
        for (const auto& [name, element] : part.getEpisode()->elementTable.elements)
            if (name != lastFind)
                part.openElement(name);
        part.canOpen = true;
        part.unlock();
        part.save();
    }
    flow.setCurrentGame("main_game_4");
    game->getConfig()->setBool("showed_intro", true);
    PlanetLogic& planet = *getPlanet();
    planet.refreshOpened(false);
    planet.stampNewElements();
    planet.save();
    game.startAgain(
        [&](const fs::path& saves)
        {
            const fs::path all = saves.parent_path();
            fs::copy(all, home / all.parent_path().filename() / all.filename(),
                     fs::copy_options::recursive | fs::copy_options::overwrite_existing);
        });
}

void measure(const char* name, RobotPlayer& player)
{
    player.waitUntil([] { return false; }, RobotPlayer::Seconds(3));
    std::printf("memory-%s: %.1f MB\n", name, player.getMemory() / 1024.0);
    std::printf("memory-%s-peak: %.1f MB\n", name, player.getPeakMemory() / 1024.0);
    std::fflush(stdout);
    player.forgetPeakMemory();
}

void lookIntoGroups(RobotPlayer& player)
{
    for (std::string group : player.getItemsIn("left"))
    {
        std::ranges::replace(group, '/', ' ');
        player.click("left " + group);
        player.click("left group");    // closes it
    }
}

void goToMenu(RobotPlayer& player)
{
    while (player.getScreen() != "MainMenu")
        player.press("Escape");
}
}

int main()
{
    RobotPlayer player;
    player.waitForFirstScreen();
    player.end(SIGTERM);
    findEverything(player.getHome());
    player.startAgain();
    player.lookFor("play");
    measure("menu", player);

    player.click("play");
    measure("play-menu", player);
    player.click("button_hidden hidden");
    player.lookForScreen("HOGMenu");
    for (const auto& [picture, name] : {std::pair("hog_game_0 game", "attic"), std::pair("hog_game_1 game", "garden")})
    {
        player.click(picture);
        player.lookForScreen("HOG");
        measure(name, player);
        player.click("toolbar back");
        player.lookForScreen("HOGMenu");
    }
    goToMenu(player);
    measure("menu-after-pictures", player);

    player.click("play");
    player.click("main_game_4 play");
    player.lookForScreen("Groups");
    measure("playfield", player);
    lookIntoGroups(player);
    measure("playfield-later", player);
    player.click("toolbar planet");
    player.lookForScreen("Planet");
    measure("planet", player);
    player.scroll(20);
    measure("planet-close", player);
    player.click("rot_left");
    measure("planet-turned", player);
    goToMenu(player);
    measure("menu-after-planet", player);
}
