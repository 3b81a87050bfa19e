// What a picture to search costs the game itself: the way into it, a press that finds its thing, and frames with hints.
#include "bench/Player.h"
#include "hog/model/HOGGameMng.h"
#include "hog/scene/HOGImageLayer.h"

#include <filesystem>

int main()
{
    char folder[] = "/tmp/hidden_benchXXXXXX";
    setenv("HOME", mkdtemp(folder), 1);
    unsetenv("XDG_DATA_HOME");

    Player player((std::filesystem::path(PROGRAM).parent_path() / "data").string());
    player.game.changeLayout("HOGMenu");
    player.play(2);
    const auto entered = Clock::now();
    playHOGGame("hog_game_0");
    while (player.game.getCurrentLayoutName() != "HOG")
        player.frame();
    std::printf("hidden-enter: %.1f ms\n", Milliseconds(Clock::now() - entered).count());
    player.play(1);

    const HOGGame& game = *getHOGGames()->getCurrentGame();
    Widget& picture = *getCurrentLayout()->findChild("hog_level", true);
    constexpr int presses = 10;
    double slowest = 0;
    for (const HOGItemObject* thing : game.task.getDecorations())
    {
        const ofPoint place = Player::centreOf(*picture.findChild(thing->name));
        const auto start = Clock::now();
        for (int i = 0; i < presses; ++i)
        {
            player.game.touchDown(place);
            player.game.touchUp(place);
        }
        slowest = std::max(slowest, Milliseconds(Clock::now() - start).count() / presses);
    }
    std::printf("hidden-click: %.4f ms\n", slowest);

    constexpr int frames = 100, rounds = 10, hints = 5;
    double best = 1e9;
    for (int round = 0; round < rounds; ++round)
    {
        for (int i = 0; i < hints; ++i)
            picture.findChildOf<HOGImageLayer>(game.task.getActiveItems()[i]->name)->showHintEffect();
        const auto start = Clock::now();
        for (int i = 0; i < frames; ++i)
            player.frame();
        best = std::min(best, Milliseconds(Clock::now() - start).count() / frames);
    }
    std::printf("hidden-frame: %.3f ms\n", best);

    player.game.stop();
    std::filesystem::remove_all(folder);
    std::fflush(stdout);
    std::_Exit(0);
}
