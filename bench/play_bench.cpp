// What the playfield costs the game itself with 15 groups and 200 found elements, while one of them is dragged and over
// a whole turn: groups open, two elements meet, their result is shown, the playfield comes back. The window is missing,
// so the graphics card and its driver are left out.
#include "bench/Player.h"
#include "core/Xml.h"
#include "game/state/GameFlow.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <tinyxml.h>

namespace fs = std::filesystem;

namespace
{
// The game's own data, but the first part of the journey holds elements of all parts in 15 groups. The two groups that
// are played show all of theirs.
std::string makeLargeGame(const fs::path& folder)
{
    const fs::path original = fs::path(PROGRAM).parent_path() / "data", packages = original / "data";
    const fs::path root = folder / "data", large = root / "data" / "main_game_1";
    fs::create_directories(large);
    const auto linkAll = [](const fs::path& from, const fs::path& to)
    {
        for (const fs::directory_entry& entry : fs::directory_iterator(fs::canonical(from)))
            if (!fs::exists(to / entry.path().filename()))
                fs::create_symlink(entry.path(), to / entry.path().filename());
    };
    linkAll(original, root);
    linkAll(packages, root / "data");

    // Fire meets Earth, so the two have to be among the ten that their groups show.
    std::vector<std::string> names = {"Fire", "Lava", "Water", "Air"};
    for (const char* part : {"main_game_1", "main_game_2", "main_game_3", "main_game_4"})
    {
        TiXmlDocument document((packages / part / "elements.xml").string());
        document.LoadFile();
        for (auto* element : getXmlChildren(document.RootElement()))
            if (const std::string name = element->GetText();
                name != "Earth" && std::ranges::find(names, name) == names.end())
                names.push_back(name);
    }
    names.insert(names.begin() + 10, "Earth");

    std::ofstream elements(large / "elements.xml");
    elements << "<Elements>";
    size_t next = 0;
    for (const char* group : {"Flames", "Ground", "Waters", "Skies", "Greenery", "Crawlers", "Swimmers", "Feathers",
                              "Furs", "Pantry", "People", "Wonders", "Toolbox", "Homestead", "Farmyard"})
        for (const size_t end = next + (next < 20 ? 10 : 14); next < end; ++next)
            elements << "<Element group=\"" << group << "\">" << names[next] << "</Element>";
    elements << "</Elements>";
    elements.close();
    linkAll(packages / "main_game_1", large);
    return root;
}

}

int main()
{
    char folder[] = "/tmp/play_benchXXXXXX";
    Player player(makeLargeGame(mkdtemp(folder)));
    Milliseconds slowest(0);
    const auto play = [&](double seconds) { slowest = std::max(slowest, player.play(seconds)); };
    Game& played = *gameFlow()->getGame("main_game_1");
    for (const auto& [name, element] : Game::ElementMap(played.getAvailableElements()))
        if (name != "Lava" && name != "Bee")    // Lava is made later, and the game is to go on then
            played.openElement(name);
    player.game.mouseMoved({683, 100});
    player.play(0.5);
    player.click(player.find("play"));
    play(1);
    while (Dialog* const box = getDialogManager()->getCurrentDialog())    // the next part of the journey is open
    {
        box->close();
        play(0.5);
    }

    player.click(player.find("Flames", 0));
    play(0.4);
    player.click(player.find("Ground", 1));
    play(0.4);

    const auto findElement = [&](const std::string& name, int side) -> const Widget&
    {
        for (int slot = 0; slot < 10; ++slot)
            if (Widget* place = player.find("elements_placeholder", side).findChild(name + std::to_string(slot), true))
                return *place;
        return player.find(name, side);
    };
    const ofPoint from = Player::centreOf(findElement("Fire", 0)), to = Player::centreOf(findElement("Earth", 1));
    player.game.touchDown(from);

    constexpr int frames = 500;
    double best = 1e9;
    for (int round = 0; round < 5; ++round)
    {
        const auto start = Clock::now();
        for (int i = 0; i < frames; ++i)
        {
            player.game.touchMoved(lerpPoint(from, to, static_cast<float>(i) / frames));
            player.frame();
        }
        best = std::min(best, Milliseconds(Clock::now() - start).count() / frames);
    }
    std::printf("play-frame: %.3f ms\n", best);

    player.game.touchMoved(to);
    const auto drop = Clock::now();
    player.game.touchUp(to);
    while (player.game.getCurrentLayoutName() != "Reaction")
        player.frame();
    std::printf("play-drop-to-reaction: %.1f ms\n", Milliseconds(Clock::now() - drop).count());

    play(4);
    if (player.game.getCurrentLayoutName() != "ReactionResult")
        return std::printf("the result does not show\n"), 1;
    player.click(player.find("back"));
    play(1);
    if (player.game.getCurrentLayoutName() != "Groups")
        return std::printf("the playfield does not come back\n"), 1;
    std::printf("play-slowest-frame: %.1f ms\n", slowest.count());

    fs::remove_all(folder);
}
