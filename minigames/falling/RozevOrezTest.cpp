/*
 * Plays the falling game on a small made-up episode and checks field, score, phase and saved text.
 * A field is written as text: rows end at the bottom of the grid and start at its left, "-" is an
 * empty cell, and a Cell is row, then column, so {6, 1} is the second cell of the lowest row. A
 * test fills the field, then either calls the rules directly or lets time pass with play or
 * update, and reads the field back. The save tests leave the game, change its stored text and let
 * it appear again.
 */
#include "core/EventDispatcher.h"
#include "core/KeyValueMap.h"
#include "minigames/falling/FallingFixture.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

using testing::EndsWith;

struct FallingTest : FallingFixture
{
    FallingTest()
    {
        // In a reaction the result comes last. Mud, Dust and Stone are ingredients of none, so the
        // tests use them as tiles that stay as they are. Rainbow and Wine lead nowhere either, and
        // Wine is marked as adult for the test of the children's mode.
        writeEpisode("rozevorez", "<GameType>rozevorez</GameType>",
                     list("Fire,Water,Earth,Air,Steam,Lava,Mud,Dust,Stone,Cloud,Rain,Rainbow") +
                         "<Element group='Things' adult='1'>Wine</Element>",
                     "Fire, Water, Steam\nFire, Earth, Lava\nWater, Earth, Mud\nAir, Earth, Dust\nAir, Steam, Cloud\n"
                     "Air, Lava, Stone\nCloud, Water, Rain\nRain, Fire, Rainbow\nRain, Earth, Wine");
        start();
        appear();
        // The game is paused while the tutorial shows; the first element falls once it has been
        // read.
        readTutorial();
    }
};

TEST_F(FallingTest, aLandingTileChangesItsNeighbours)
{
    const struct
    {
        const char* what;
        // The tile that counts as just landed; fill has already put it there.
        Cell cell;
        const char* before;
        LandingRules::Landing landing;
        // What this landing adds, not the total. Two reactions give 10 + 20 = 30.
        int points;
        const char* after;
    } cases[] = {
        {"one", {6, 1}, "Mud Fire Water", LandingRules::Reactions, 10, "Mud - Steam"},
        {"none", {6, 1}, "Mud Fire Dust", LandingRules::Nothing, 0, "Mud Fire Dust"},
        {"two of three",
         {5, 1},
         "Earth Fire Water\nMud Mud Mud",
         LandingRules::Reactions,
         30,
         "Lava - Steam\nMud Mud Mud"},
        {"three", {5, 1}, "Earth Fire Water\nMud Water Mud", LandingRules::Blast, 150, ""},
        {"all of two clear their line", {6, 1}, "Mud\nEarth Fire Water Mud", LandingRules::Blast, 180, "Mud\n"},
        {"it spreads over those of the same kind",
         {6, 0},
         "- Water Dust Water\nFire Water Water Mud",
         LandingRules::Reactions,
         10,
         "- Steam Dust Water\n- Steam Steam Mud"},
        {"and over neighbours like the landed one",
         {6, 1},
         "Fire\nFire Fire Water",
         LandingRules::Reactions,
         10,
         "Steam\nSteam - Steam"},
    };
    for (const auto& [what, cell, before, landing, points, after] : cases)
    {
        fill(before);
        // The score runs on from case to case, so the difference is compared.
        const int score = game.getProgress().score;
        EXPECT_EQ(game.getRules().resolve(cell), landing) << what;
        EXPECT_EQ(game.getProgress().score - score, points) << what;
        EXPECT_EQ(getField(), after) << what;
    }
}

TEST_F(FallingTest, chainsEarnMoreWithEachLink)
{
    // Steam, Cloud and Rain are made one from another. The first link earns a plain 10, the second
    // 10 + 20, the third 10 + 30. Mud at the end keeps the landings from having only partners
    // around them.
    fill("Fire Water - Mud");
    game.getRules().resolve({6, 0});
    play(3);
    ASSERT_EQ(getField(), "- Steam - Mud");

    int score = game.getProgress().score;
    put({6, 2}, "Air");
    game.getRules().resolve({6, 2});
    EXPECT_EQ(game.getProgress().score - score, 10 + 20);
    play(3);
    ASSERT_EQ(getField(), "- Cloud - Mud");

    score = game.getProgress().score;
    put({6, 2}, "Water");
    game.getRules().resolve({6, 2});
    EXPECT_EQ(game.getProgress().score - score, 10 + 30);
}

TEST_F(FallingTest, resultsReactAgainStayOrVanish)
{
    // The lower row of Mud holds the tiles up and does not react. Steam is made at once, and
    // between 1.4 and 1.6 seconds later it turns the Air beside it into Cloud and is used up
    // itself.
    fill("Fire Water Air Mud\nMud Mud Mud Mud");
    game.getRules().resolve({5, 0});
    EXPECT_EQ(getField(), "- Steam Air Mud\nMud Mud Mud Mud");
    play(1.4f);
    EXPECT_EQ(getField(), "- Steam Air Mud\nMud Mud Mud Mud");
    play(0.2f);
    EXPECT_EQ(getField(), "- - Cloud Mud\nMud Mud Mud Mud");

    // Mud has no reaction either but stays: it was placed here, while the Rainbow was made by a
    // landing.
    fill("Fire Rain Mud");
    game.getRules().resolve({6, 0});
    EXPECT_EQ(getField(), "- Rainbow Mud");
    play(2);
    EXPECT_EQ(getField(), "- - Mud") << "nothing can be made of a rainbow";
}

TEST_F(FallingTest, tilesWithoutSupportComeDownHoweverLongAFrameIs)
{
    // From a short frame to one of two seconds, in which a tile could pass several cells at once.
    for (const double elapsedMs : {10.0, 480.0, 2000.0})
    {
        // The tiles of a column keep their order: in the first, Mud stays above Stone, and both
        // come down two or three rows to the bottom.
        fill("Mud Dust -\nStone - Mud\n- - -\n- - Dust\n- Stone -");
        play(4, elapsedMs);
        EXPECT_THAT(getField(), EndsWith("Mud Dust Mud\nStone Stone Dust")) << elapsedMs;    // below the player's
        game.getGrid().forEachCell(
            [&](const Cell& cell)
            {
                // At rest no cell may still be reserved for a tile, and a tile must be exactly in
                // its place, not just near it.
                EXPECT_EQ(game.getGrid().at(cell).incoming, nullptr);
                const RenderedFallingElement* tile = game.getGrid().getTile(cell);
                EXPECT_TRUE(!tile || tile->position == EltsGrid::cellPosition(cell)) << elapsedMs;
            });
    }
}

TEST_F(FallingTest, aCellNeverWaitsForATileThatHasGone)
{
    EltsGrid& grid = game.getGrid();
    // Dust has two empty cells below it, so after one frame it is on its way, and the cell below
    // expects it while it still belongs to its old one.
    fill("Earth Fire Water Dust\nMud Mud Mud -\nMud Mud Mud -");
    game.update(frame);
    const RenderedFallingElement* const dust = grid.getTile({4, 3});
    ASSERT_TRUE(grid.isIncoming(dust));
    // A busy tile does not count as a neighbour that fails to react. Without this the Mud below
    // Fire would prevent the blast that clears the row with Dust in it.
    grid.getTile({5, 1})->busyTime = 1;    // so that all that may react does
    EXPECT_EQ(game.getRules().resolve({4, 1}), LandingRules::Blast);
    EXPECT_FALSE(grid.containsTile(dust) || grid.isIncoming(dust));

    // The other way round: the cell that expects Dust is taken by Stone, so Dust has to stay above
    // it.
    fill("Dust\n-");
    game.update(frame);
    put({6, 0}, "Stone");
    play(1);
    EXPECT_THAT(getField(), EndsWith("Dust\nStone"));
}

TEST_F(FallingTest, thePlayerSteersDropsAndSwaps)
{
    struct Pointer
    {
        int x, y;
    };
    const struct
    {
        const char* what;
        const char* field;
        // Distances count from the last pointer place. 51 down in one move still steers, while 52
        // up or down is a flick; sideways even 104 does not drop the tile.
        std::vector<Pointer> moves;    // from (100, 100), over the first column
        Cell end;
        bool lands;
    } cases[] = {
        {"to the side", "", {{204, 100}}, {0, 2}, false},
        {"down with the pointer", "", {{100, 151}}, {1, 0}, false},
        {"never up", "", {{100, 151}, {100, 100}}, {1, 0}, false},
        {"not through others", "- Mud\n- Mud\n- Mud\n- Mud\n- Mud\n- Mud\n- Mud", {{400, 100}}, {0, 0}, false},
        {"a flick drops it", "Mud\nMud", {{100, 152}}, {4, 0}, true},
        {"upwards, too", "", {{100, 48}}, {6, 0}, true},
        {"pulled onto another one it lands", "Mud\nMud\nMud\nMud\nMud", {{100, 140}}, {1, 0}, true},
        {"also from the side", "- Mud\n- Mud\n- Mud\n- Mud\n- Mud\n- Mud", {{152, 100}}, {0, 1}, true},
        {"not when the hand trembles", "Mud\nMud\nMud\nMud\nMud\nMud", {{104, 103}}, {0, 0}, false},
    };
    for (const auto& [what, field, moves, end, lands] : cases)
    {
        fill("");
        game.pressAt(100, 100);
        // Far beyond the left edge, so that the tile is in the first column whatever the last case
        // did. The field is empty meanwhile, so nothing stops it.
        game.dragTo(-300, 100);
        game.releaseAt(-300, 100);
        fill(field);

        const RenderedFallingElement* const tile = game.getFallingTile();
        game.pressAt(100, 100);
        for (const Pointer& pointer : moves)
            game.dragTo(pointer.x, pointer.y);
        // The drag alone has to bring the tile to its end; it becomes part of the grid in the
        // update that follows.
        EXPECT_EQ(game.getGrid().cellAt(tile->position), end) << what;
        game.update(frame);
        EXPECT_EQ(game.getGrid().getTile(end) == tile, lands) << what;
        game.releaseAt(200, 200);

        fill("");
        // Flicks away a tile that is still falling, so that the next case begins with a new one at
        // the top.
        while (game.getFallingTile() == tile)
        {
            game.pressAt(100, 100);
            game.dragTo(100, 200);
            game.update(frame);
        }
    }

    const std::string falling = game.getFallingTile()->getName(), next = game.getSupply().getNextElements().front();
    tap();
    EXPECT_EQ(game.getFallingTile()->getName(), next);
    EXPECT_EQ(game.getSupply().getNextElements().front(), falling);
}

TEST_F(FallingTest, waitsWhileThePlayerIsElsewhere)
{
    play(1);
    const float before = game.getFallingTile()->position.y;
    sendEvent("event_application_close");
    // Frames still come while the player is away, and they must not move the tile.
    play(1);
    EXPECT_EQ(game.getFallingTile()->position.y, before);
    sendEvent("event_application_return");
    play(1);
    EXPECT_NE(game.getFallingTile()->position.y, before);
}

TEST_F(FallingTest, aFullFieldEndsTheGameAndTheLevelBeginsAgain)
{
    // Finds Steam, the fifth element, so that there is something to lose when the level begins
    // again.
    fill("Fire Water - Mud");
    game.getRules().resolve({6, 0});
    ASSERT_EQ(game.getProgress().openedCount, 5);
    fill("Mud Mud Mud - Mud Mud\nMud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\n"
         "Mud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud");
    put({0, 3}, "Mud");
    // Long enough to get past GameEnding to the box, whose closing starts the level anew with the
    // 4 elements it began with.
    play(5);
    EXPECT_EQ(boxTag, 1);
    EXPECT_EQ(game.getPhase(), RozevOrez::GameOver);
    closeBox();
    EXPECT_EQ(getField(), "");
    EXPECT_EQ(game.getProgress().openedCount, 4);
    EXPECT_EQ(game.getProgress().score, 0);
    EXPECT_NE(game.getFallingTile(), nullptr);
}

TEST_F(FallingTest, whatFallsNextHasPartnersInReachWhileTheGameIsEasy)
{
    // Fire reacts with Water and Stone with nothing. Chance must still let Stone through now and
    // then, and 300 draws make a wrong verdict by bad luck unlikely.
    fill("Water");
    std::map<std::string, int> chosen;
    for (int i = 0; i < 300; ++i)
        ++chosen[game.getSupply().chooseNextElement({"Fire", "Stone"})];
    EXPECT_GT(chosen["Fire"], chosen["Stone"]);
    EXPECT_GT(chosen["Stone"], 0);
}

struct FallingSaveTest : FallingTest
{
    // A reference to the stored text itself, so a test can change or clear it in place.
    std::string& save() { return flow->getGame("rozevorez")->get("userData"); }
    void loadWith(const std::string& key, const std::string& value)
    {
        // Leaving comes first because it writes the save, which would otherwise overwrite the
        // changed value. Appearing then reads it.
        leave();
        KeyValueMap changed(save());
        changed.setString(key, value);
        save() = changed.toString();
        flow->getGame("rozevorez")->save();
        appear();
    }
};

TEST_F(FallingSaveTest, theFieldIsAsThePlayerLeftIt)
{
    fill("Mud Fire Mud\nDust Mud Dust - Water");
    leave();
    const KeyValueMap saved(save());
    EXPECT_EQ(saved.getString("version"), "1.6");
    EXPECT_EQ(saved.getString("foundElts"), "Air`Earth`Fire`Water");
    EXPECT_EQ(saved.getString("tutorial"), "startup");
    // Cells go row by row, six to a row. The three empty ones after the second Mud give four
    // separators before Dust, the one before Water gives two.
    EXPECT_THAT(saved.getString("contents"), EndsWith("`Mud`Fire`Mud````Dust`Mud`Dust``Water`"));
    appear();
    EXPECT_EQ(getField(), "Mud Fire Mud\nDust Mud Dust - Water");
    EXPECT_NE(game.getFallingTile(), nullptr);

    // A game that has not yet run a frame must not replace the stored field with an empty one.
    game.willDisappear();    // before its first frame
    game.willAppear();
    leave();
    appear();
    EXPECT_EQ(getField(), "Mud Fire Mud\nDust Mud Dust - Water");
}

TEST_F(FallingSaveTest, whoeverLeavesAtTheEndBeginsTheLevelAgain)
{
    for (const int end : {RozevOrez::GameEnding, RozevOrez::GameOver})
    {
        fill("Fire Water - Mud");
        game.getRules().resolve({6, 0});
        ASSERT_EQ(game.getProgress().openedCount, 5);
        fill("Mud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\n"
             "Mud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud\nMud Mud Mud Mud Mud Mud");
        // Goes frame by frame to stop in the very phase, as GameEnding passes by itself. The limit
        // makes a phase that is not reached fail the test instead of hanging it.
        for (int frames = 0; game.getPhase() != end && frames < 1000; ++frames)
            game.update(frame);
        ASSERT_EQ(game.getPhase(), end);
        leave();
        appear();
        EXPECT_EQ(game.getPhase(), RozevOrez::Playing);
        EXPECT_EQ(getField(), "");
        EXPECT_EQ(game.getProgress().openedCount, 4);
        EXPECT_EQ(game.getProgress().score, 0);
    }
}

TEST_F(FallingSaveTest, aPowerCutTakesNoMoreThanAMinute)
{
    // Without leaving, so the text can come only from a save made during play, which has to happen
    // within 61 seconds.
    save().clear();
    play(61);
    EXPECT_EQ(KeyValueMap(save()).getString("version"), "1.6");
}

TEST_F(FallingSaveTest, whateverASaveHoldsThereIsAGameToPlay)
{
    const struct
    {
        const char *key, *value;
        const char* field;
        const char* level;
        int found;
    } cases[] = {
        {"version", "1.5", "", "1", 4},
        {"gridWidth", "9", "", "1", 4},
        {"foundElts", "", "", "1", 4},
        {"foundElts", "Unicorn`Air`Mud", "Mud", "1", 2},
        {"level", "2", "Mud", "2", 4},
        {"level", "99", "Mud", "3", 4},
        {"survivalMode", "1", "Mud", "3", 4},
        {"flags", "2`2`x`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2`2",
         "Mud", "1", 4},
    };
    for (const auto& [key, value, field, level, found] : cases)
    {
        fill("Mud");
        loadWith(key, value);
        EXPECT_EQ(getField(), field) << key << value;
        EXPECT_EQ(game.getProgress().currentLevel()->name, level) << key << value;
        EXPECT_EQ(game.getProgress().openedCount, found) << key << value;
        // Loading is not enough: the game must also run on from what it loaded.
        play(3);
        leave();
        // An empty save gives the next case a new game, and with it the tutorial, which has to be
        // read again.
        save().clear();
        appear();
        readTutorial();
    }

    // Sixty separators put Mud at place 60, beyond the 42 cells, so it is ignored.
    loadWith("contents", std::string(60, '`') + "Mud");
    EXPECT_EQ(getField(), "");
}

TEST_F(FallingSaveTest, childrensModeForgetsNothing)
{
    loadWith("foundElts", "Air`Wine");
    EXPECT_EQ(game.getProgress().openedCount, 2);
    leave();
    config.setBool("options_kids_safe", true);
    flow->applyKidsSafeOption();
    appear();
    // Wine is hidden but must stay in the save, or it would be missing when the option is switched
    // off again.
    EXPECT_EQ(game.getProgress().openedCount, 1);
    EXPECT_EQ(game.findElement("Wine"), nullptr);
    leave();
    config.setBool("options_kids_safe", false);
    flow->applyKidsSafeOption();
    appear();
    EXPECT_EQ(game.getProgress().openedCount, 2);

    config.setBool("options_kids_safe", true);
    flow->applyKidsSafeOption();
    // The level ends while Wine is hidden, and the list stored for the start of the next one must
    // hold it all the same.
    loadWith("foundElts", "Air`Cloud`Dust`Earth`Fire`Lava`Mud`Steam`Stone`Water`Wine");
    ASSERT_EQ(boxTag, 2);    // a level ends meanwhile
    EXPECT_THAT(KeyValueMap(save()).getString("openAtLevelStart"), EndsWith("Wine"));
}
