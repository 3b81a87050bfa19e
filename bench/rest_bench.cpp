// What the game costs while nobody does anything, without a graphics card. The player isn't disturbed at other work.
#include "robot/RobotPlayer.h"

#include <cstdio>

static void measure(const char* name, const RobotPlayer& player)
{
    const RobotPlayer::Seconds time(5);
    const auto pass = [&](RobotPlayer::Seconds seconds) { player.waitUntil([] { return false; }, seconds); };
    pass(RobotPlayer::Seconds(2));    // for what has just changed
    const auto before = player.getWork();
    const auto start = player.getAge();
    pass(time);
    std::printf("%s: %.1f %% of a core\n", name, 100 * (player.getWork() - before) / (player.getAge() - start));
}

int main()
{
    RobotPlayer player;
    if (!player.waitForFirstScreen())
        return 1;
    measure("menu-behind-dialog", player);
    player.press("m");    // a name
    player.click("middle");
    player.lookFor("play");
    measure("menu-rest", player);
    player.coverScreen();
    measure("menu-covered", player);
}
