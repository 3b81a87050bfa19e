// Somebody who always knows where the falling tile does most plays the real game.
#include "minigames/falling/FallingFixture.h"

struct FallingPlayerTest : FallingFixture
{
    FallingPlayerTest()
    {
        for (const char* file : {"rozevorez/episode.xml", "match_games/elements.xml", "match_games/reactions.csv"})
            write(file, readGameFile(file));
        write("quorvane.xml", "<Game><Package name='main_game_1' file='main_game_1.xml' unlocked='1'/>"
                              "<Package name='rozevorez' file='rozevorez/episode.xml' unlocked='1'/></Game>");
        start();
    }

    // What an element would do in that column: new things count most, then other reactions, then the room left.
    int judge(const std::string& name, int column)
    {
        EltsGrid& grid = game.getGrid();
        const int row = grid.countFree(column) - 1;
        if (row < 0)
            return -1;
        int value = row;
        for (const Cell& cell : grid.neighbours({row, column}))
            if (const RenderedFallingElement* tile = grid.getTile(cell))
                if (const auto* reaction = game.getProgress().book.findReaction(name, tile->getName()))
                    value += game.findElement(reaction->result1)->found ? 10 : 30;
        return value;
    }
    int findColumn(const std::string& name, int& value)
    {
        int best = 0;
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
        const int other = findColumn(game.getNextElements().front(), swapped);
        if (swapped > value)
        {
            tap();
            column = other;
        }
        const int x = game.getFallingTile()->position.x, target = EltsGrid::cellPosition({0, column}).x;
        game.pressAt(x, 100);
        for (const int step : {1, 2, 3, 4})
        {
            game.dragTo(x + (target - x) * step / 4, 100);
            game.update(frame);
        }
        game.dragTo(target, 200);
        game.releaseAt(target, 200);
    }
};

TEST_F(FallingPlayerTest, reachesTheSecondLevelAndFindsTheFieldAgain)
{
    appear();
    readTutorial();
    int placed = 0;
    while (boxTag == 0)
    {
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
