// What a full field of the falling game costs while a chain of reactions runs through it, and whether a frame in which
// tiles only move takes memory.
#include "bench/Allocations.h"
#include "bench/Player.h"
#include "core/Random.h"
#include "core/SaveQueue.h"
#include "game/state/GameFlow.h"
#include "minigames/falling/RozevOrez.h"

#include <filesystem>

static void fill(RozevOrez& game, int rows, const std::vector<std::string>& names)
{
    size_t next = 0;
    game.getGrid().initCells();
    game.getGrid().forEachCell(
        [&](const Cell& cell)
        {
            if (cell.row < 1 || cell.row > rows)
                return;
            auto tile = std::make_unique<RenderedFallingElement>(game.findElement(names[next++ % names.size()]));
            tile->setPosition(EltsGrid::cellPosition(cell));
            game.getGrid().put(cell, std::move(tile));
        });
}

int main()
{
    seedRandom(1);
    Player player((std::filesystem::path(PROGRAM).parent_path() / "data").string());
    Game& package = *gameFlow()->getGame("rozevorez");
    package.set("userData", "version = 1.6;gridWidth = 6;gridHeight = 7;survivalMode = 1;foundElts = Air`Fire;");
    package.save();
    SaveQueue::instance().finish();
    player.game.changeLayout("RozevOrez");
    player.play(0.5);
    auto& game = *getCurrentLayout()->findChildOf<RozevOrez>("game");

    // Fire turns much of the water into steam, which goes on with what is left.
    constexpr int frames = 100, rounds = 20;
    double best = 1e9;
    for (int round = 0; round < rounds; ++round)
    {
        fill(game, 6, {"Water", "Sea", "Bird", "Water", "Water", "Sea", "Stone"});
        game.getGrid().getTile({3, 2})->setElement(game.findElement("Fire"));
        game.getRules().resolve({3, 2});
        const auto start = Clock::now();
        for (int i = 0; i < frames; ++i)
            player.frame();
        best = std::min(best, Milliseconds(Clock::now() - start).count() / frames);
    }
    std::printf("falling-frame: %.3f ms\n", best);

    fill(game, 0, {});
    for (int i = 0; i < 440; ++i)    // until the last effects are over, and between two hints
        player.frame();
    fill(game, 2, {"Stone"});
    size_t most = 0;
    for (int i = 0; i < 25; ++i)    // all the while they fall
    {
        allocations = 0;
        player.frame();
        most = std::max(most, allocations);
    }
    std::printf("falling-frame-memory: %zu allocations\n", most);
}
