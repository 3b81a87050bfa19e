// What the scenes before the quests cost the game itself: the way into one, and its frames from the first moment to the
// last. Each figure is that of the most costly scene.
#include "bench/Player.h"
#include "media/sound/MusicManager.h"
#include "ui/widgets/Label.h"

#include <filesystem>

int main()
{
    Player player((std::filesystem::path(PROGRAM).parent_path() / "data").string());
    constexpr int quests = 6, rounds = 3;
    constexpr double seconds = 22;
    double enter = 0, slowest = 0;
    for (int quest = 1; quest <= quests; ++quest)
    {
        const std::string scene = "quest_" + std::to_string(quest) + "_teaser";
        double best = 1e9;
        for (int round = 0; round < rounds; ++round)
        {
            const auto entered = Clock::now();
            player.game.changeLayout(scene);
            while (player.game.getCurrentLayoutName() != scene)
                player.frame();
            if (round == 0)
                enter = std::max(enter, Milliseconds(Clock::now() - entered).count());
            player.frame();
            getMusicManager()->stopMusic("teaser_" + std::to_string(quest));    // it keeps real time

            const std::string line = getCurrentLayout()->findChildOf<Label>("teaser_text")->getText();
            int frames = 0;
            const auto start = Clock::now();
            for (; frames < seconds * 60; ++frames)
                player.frame();
            best = std::min(best, Milliseconds(Clock::now() - start).count() / frames);
            if (getCurrentLayout()->findChildOf<Label>("teaser_text")->getText() == line)
                return std::printf("%s stands still\n", scene.c_str()), 1;
            player.game.changeLayout("MainMenu");
            player.play(0.2);
        }
        slowest = std::max(slowest, best);
    }
    std::printf("teaser-enter: %.1f ms\n", enter);
    std::printf("teaser-frame: %.3f ms\n", slowest);
    std::fflush(stdout);
    std::_Exit(0);
}
