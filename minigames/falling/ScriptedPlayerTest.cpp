// Somebody who knows all pairs plays the real game, and somebody who lets everything fall where it comes.
#include "minigames/falling/FallingFixture.h"

// Plays with touches like a player: judge() rates one column, findColumn() picks the best,
// placeTile() decides between the falling tile and the next in the queue, and dropInto() moves the
// tile there. winsTheLastLevel() repeats this until all levels are completed or the time is up.
struct FallingPlayerTest : FallingFixture
{
    FallingPlayerTest()
    {
        for (const char* file : {"rozevorez/episode.xml", "rozevorez/elements.xml", "rozevorez/reactions.csv"})
            write(file, readGameFile(file));
        write("quorvane.xml", "<Game><Package name='main_game_1' file='main_game_1.xml' unlocked='1'/>"
                              "<Package name='rozevorez' file='rozevorez/episode.xml' unlocked='1'/></Game>");
        start();
    }

    // What an element would do in that column. New things count most. What is known already only makes room, and costs
    // two tiles that something new may need.
    int judge(const std::string& name, int column)
    {
        EltsGrid& grid = game.getGrid();
        // Rows count from the top, so the lowest free cell is one less than the number of free
        // ones, and a full column gives -1.
        const int row = grid.countFree(column) - 1;
        if (row < 0)
            return -1;
        // Deeper rows are worth more. In row 6, one neighbour that makes something new gives 106;
        // one that makes something known gives 1, or 16 when the field is crowded.
        int value = row;
        for (const Cell& cell : grid.neighbours({row, column}))
            if (const RenderedFallingElement* tile = grid.getTile(cell))
                if (const auto* reaction = game.getProgress().book.findReaction(name, tile->getName()))
                    value += !game.findElement(reaction->result1)->found ? 100 : isCrowded() ? 10 : -5;
        return value;
    }
    bool isCrowded()
    {
        int free = 0;
        for (int column = 0; column < game.getGrid().width; ++column)
            free += game.getGrid().countFree(column);
        return free < 16;
    }
    int findColumn(const std::string& name, int& value)
    {
        int best = 0;
        // Only values above -1 count, and a tie keeps the column further left. If no column
        // qualifies, column 0 comes back with the value -1.
        value = -1;
        for (int column = 0; column < game.getGrid().width; ++column)
            if (const int here = judge(name, column); here > value)
                best = column, value = here;
        return best;
    }

    void placeTile()
    {
        int value = 0, swapped = 0;
        int column = findColumn(game.getFallingTile()->getName(), value);
        const int other = findColumn(game.getSupply().getNextElements().front(), swapped);
        // The tap swaps the falling tile for the next one, so it is done only when that one has a
        // strictly better place. The column must then be the one found for the other element.
        if (swapped > value)
        {
            tap();
            column = other;
        }
        dropInto(column);
    }
    void dropInto(int column)
    {
        const int x = game.getFallingTile()->position.x, target = EltsGrid::cellPosition({0, column}).x;
        game.pressAt(x, 100);
        for (const int step : {1, 2, 3, 4})
        {
            // Multiplying before dividing puts the fourth step exactly on the target: from 100 to
            // 110 the stops are 102, 105, 107 and 110.
            game.dragTo(x + (target - x) * step / 4, 100);
            game.update(frame);
        }
        game.dragTo(target, 200);
        game.releaseAt(target, 200);
    }

    bool winsTheLastLevel(int seed, bool knowsPairs)
    {
        constexpr float secondsForTile = 2, longestLevel = 40 * 60;
        seedRandom(seed);
        appear();
        readTutorial();
        for (float time = 0; time < longestLevel; time += secondsForTile)
        {
            if (boxTag != 0)
            {
                // The phase is read before the box closes. After a game over the time runs on, so
                // further tries share the same 40 minutes, while a new level sets it back to 0.
                const bool isNewLevel = game.getPhase() != RozevOrez::GameOver;
                closeBox();
                if (game.getProgress().allLevelsCompleted())
                    return true;
                time = isNewLevel ? 0 : time;
            }
            if (const RenderedFallingElement* tile = game.getFallingTile(); tile && knowsPairs)
                placeTile();
            else if (tile)
                dropInto(game.getGrid().cellAt(tile->position).column);
            play(secondsForTile, 25);
        }
        return false;
    }
};

TEST_F(FallingPlayerTest, reachesTheSecondLevelAndFindsTheFieldAgain)
{
    appear();
    readTutorial();
    int placed = 0;
    while (boxTag == 0)
    {
        // Rounds without a falling tile count too, so a game that gets stuck fails in the 50th
        // round instead of looping for ever.
        ASSERT_LT(++placed, 50) << getField();
        if (game.getFallingTile())
            placeTile();
        play(2);
    }
    EXPECT_EQ(game.getProgress().currentLevel()->name, "2");
    EXPECT_GE(game.getProgress().openedCount, 10);
    EXPECT_EQ(getField(), "");
    closeBox();

    for (int i = 0; i < 6; ++i)
    {
        placeTile();
        play(3);
    }
    play(1);
    ASSERT_NE(game.getFallingTile(), nullptr);
    const std::string field = getField();
    const int score = game.getProgress().score, found = game.getProgress().openedCount;
    ASSERT_NE(field, "");
    leave();
    appear();
    EXPECT_EQ(getField(), field);
    EXPECT_EQ(game.getProgress().currentLevel()->name, "2");
    EXPECT_EQ(game.getProgress().score, score);
    EXPECT_EQ(game.getProgress().openedCount, found);
}

TEST_F(FallingPlayerTest, whoKnowsThePairsCanFindEverything)
{
    int wins = 0;
    for (const int seed : {1, 2, 3, 4, 5, 6})
    {
        wins += winsTheLastLevel(seed, true);
        leave();
        // This comes after leave(), so that nothing saved on the way out carries over to the next
        // seed.
        flow->getGame("rozevorez")->set("userData", "");
    }
    EXPECT_GE(wins, 3);
}

TEST_F(FallingPlayerTest, whoLetsThingsFallAsTheyComeDoesNot)
{
    for (const int seed : {1, 2, 3})
    {
        EXPECT_FALSE(winsTheLastLevel(seed, false)) << seed;
        EXPECT_GT(game.getProgress().openedCount, 10) << "has played";
        leave();
        flow->getGame("rozevorez")->set("userData", "");
    }
}
