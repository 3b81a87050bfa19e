// What the planet costs the game itself: the way there, and frames in which it turns with all elements on it.
#include "bench/Player.h"
#include "planet/model/PlanetLogic.h"
#include "planet/view/PlanetWidget.h"
#include "ui/widgets/JButton.h"

#include <filesystem>

int main()
{
    Player player((std::filesystem::path(PROGRAM).parent_path() / "data").string());
    player.game.getConfig()->setBool("showed_intro", true);
    const auto entered = Clock::now();
    player.game.changeLayout("Planet");
    while (player.game.getCurrentLayoutName() != "Planet")
        player.frame();
    std::printf("planet-enter: %.1f ms\n", Milliseconds(Clock::now() - entered).count());
    player.play(2);
    auto& planet = dynamic_cast<PlanetWidget&>(player.find("Planet"));
    for (const auto& [name, element] : getPlanet()->getElements())
    {
        element->opened = true;
        element->shownTime = 1;
    }
    planet.showElements();
    player.play(1);

    const float angle = planet.transform.getRotation();
    player.game.touchDown(Player::centreOf(player.find("rot_left")));
    constexpr int frames = 60, rounds = 10;
    double best = 1e9;
    for (int round = 0; round < rounds; ++round)
    {
        const auto start = Clock::now();
        for (int i = 0; i < frames; ++i)
            player.frame();
        best = std::min(best, Milliseconds(Clock::now() - start).count() / frames);
    }
    if (planet.transform.getRotation() == angle)
        std::exit((std::printf("the planet doesn't turn\n"), 1));
    std::printf("planet-frame: %.3f ms\n", best);
    std::fflush(stdout);
    std::_Exit(0);
}
