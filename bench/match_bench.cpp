// What a full field of the swapping game costs while a chain of reactions runs through it, and whether a frame in which
// tiles only move takes memory.
#include "bench/Allocations.h"
#include "bench/Player.h"
#include "core/Random.h"
#include "minigames/directmatch/Dozovove.h"

#include <filesystem>

using qv_directmatch::MatchField;

// From the top left, column by column, again and again.
static void fill(MatchField& field, const std::vector<std::string>& names)
{
    size_t next = 0;
    MatchField::forEachCell(
        [&](const qv_directmatch::Cell& cell)
        {
            auto tile = field.makeTile(names[next++ % names.size()]);
            tile->setPosition(MatchField::cellCentre(cell));
            field.putTile(cell, std::move(tile));
        });
}

int main()
{
    char folder[] = "/tmp/match_benchXXXXXX";
    setenv("HOME", mkdtemp(folder), 1);
    unsetenv("XDG_DATA_HOME");

    Player player((std::filesystem::path(PROGRAM).parent_path() / "data").string());
    player.game.changeLayout("Dozovove");
    player.play(0.5);
    auto& game = *getCurrentLayout()->findChildOf<Dozovove>("field");
    const auto wait = [&](double seconds)
    {
        for (int i = 0; i < seconds * 60; ++i)
            player.frame();
    };
    wait(5);
    for (auto& [name, lesson] : game.tutorial.steps)
        lesson.shown = true;    // or they slow the game down
    game.tutorial.hideStep("startup");
    wait(2);

    // Fire turns water into steam, which finds air at every corner.
    constexpr int frames = 100, rounds = 20;
    double best = 1e9;
    for (int round = 0; round < rounds; ++round)
    {
        seedRandom(1);
        fill(game.field, {"Water", "Air", "Mountain", "Fire", "Air", "Sun", "Sea"});
        const int score = game.getScore();
        game.pressAt(30, 217);
        game.dragTo(30, 165);
        game.releaseAt(30, 165);
        const auto start = Clock::now();
        for (int i = 0; i < frames; ++i)
            player.frame();
        best = std::min(best, Milliseconds(Clock::now() - start).count() / frames);
        if (game.getScore() == score)
            return std::printf("nothing reacts\n"), 1;
        wait(12);
    }
    std::printf("match-frame: %.3f ms\n", best);

    // Away with the first tiles, and all above them fall.
    size_t most = 0;
    fill(game.field, {"Water", "Fire"});
    for (int column = 0; column < MatchField::columns; ++column)
        game.field.takeTile({column, MatchField::rows - 1});
    game.field.applyGravity();
    for (int i = 0; i < 10; ++i)
    {
        allocations = 0;
        player.frame();
        most = std::max(most, allocations);
    }
    std::printf("match-frame-memory: %zu allocations\n", most);

    player.game.stop();
    std::filesystem::remove_all(folder);
    std::fflush(stdout);
    std::_Exit(0);
}
