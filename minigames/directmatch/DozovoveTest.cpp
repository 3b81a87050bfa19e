#include "minigames/directmatch/Dozovove.h"

#include "core/JsonDocument.h"
#include "core/KeyValueMap.h"
#include "core/TestEar.h"
#include "game/GameFixture.h"

#include <algorithm>
#include <gmock/gmock.h>

using qv_directmatch::MatchField;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::Not;

// A small game with a field of the test's choice, and no screen around it.
namespace qv_directmatch
{
void PrintTo(const Cell& cell, std::ostream* stream)
{
    *stream << cell.column << "/" << cell.row;
}
}

class SwappingGame : public testing::Test, public GameFixture
{
protected:
    SwappingGame()
    {
        std::string elements = "<Element group='Things' adult='1'>Vodka</Element>";
        for (const char* name : {"Fire", "Water", "Earth", "Air", "Steam", "Lava", "Mud", "Cloud", "Sun", "Stone"})
            elements += "<Element group='Things'>" + std::string(name) + "</Element>";
        for (int i = 0; i < 100; ++i)
            elements += "<Element group='Things'>" + thing(i) + "</Element>";
        write("quorvane.xml", "<Game><Package name='dozovove' file='dozovove.xml' unlocked='1'/></Game>");
        writeEpisode("dozovove", "", elements,
                     "Fire, Water, Steam\nSteam, Earth, Mud\nLava, Water, Cloud, Steam\nLava, Air, Cloud, Mud, Sun\n"
                     "Water, Sun, Vodka\n");
        start();
        game.setRect({0, 0, 320, 400});
    }
    using Cell = qv_directmatch::Cell;

    ~SwappingGame() override
    {
        if (game.isOnScreen())
            leave();
    }

    static std::string thing(int number) { return "Thing " + std::to_string(number); }

    // Seven rows of six letters; "." stands for a stone, which reacts with nothing.
    static std::string fieldOf(const std::string& letters)
    {
        static const std::map<char, std::string> names = {{'F', "Fire"}, {'W', "Water"}, {'E', "Earth"}, {'A', "Air"},
                                                          {'L', "Lava"}, {'S', "Sun"},   {'.', "Stone"}, {'?', ""}};
        std::string contents;
        for (int column = 0; column < MatchField::columns; ++column)
            for (int row = 0; row < MatchField::rows; ++row)
                contents += (contents.empty() ? "" : ",") + names.at(letters.at(row * MatchField::columns + column));
        return contents;
    }
    // There is always a move left in the lower right corner.
    void play(const std::string& firstRows, const std::string& more = "")
    {
        std::string letters = firstRows;
        letters.resize(MatchField::columns * MatchField::rows - 2, '.');
        letters += "FW";
        open("version = 1.0;openedElements = " + opened + ";fieldContents = " + fieldOf(letters) + ";" + more);
    }
    void open(const std::string& userData)
    {
        Game& package = *flow->getGame("dozovove");
        package.set("userData", userData);
        package.save();
        appear();
    }
    void appear()
    {
        game.willAppear();
        game.didAppear();
        game.update(16);
    }
    void leave()
    {
        game.willDisappear();
        game.didDisappear();
    }
    void wait(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.016)
            game.update(16);
    }
    void drag(const Cell& from, int dx, int dy)
    {
        const ofPoint place = MatchField::cellCentre(from);
        game.touchDown(place);
        game.touchMoved(place + ofPoint{float(dx), float(dy)});
        game.touchUp(place + ofPoint{float(dx), float(dy)});
    }
    void click(const Cell& cell) { drag(cell, 0, 0); }

    KeyValueMap saved()
    {
        game.save();
        return KeyValueMap(flow->getGame("dozovove")->get("userData"));
    }
    std::vector<std::string> savedList(const std::string& key)
    {
        std::vector<std::string> list;
        saved().getList(key, ",", list);
        return list;
    }
    int countGone() { return std::ranges::count(game.field.getContents(), ""); }
    bool isGone(const Cell& cell) { return !game.field.getTile(cell); }

    std::string opened = "Fire,Water,Earth,Air,Lava,Sun,Stone";
    Dozovove game;
};

TEST_F(SwappingGame, aTileGoesWhereItIsPushed)
{
    const struct
    {
        Cell from;
        int dx, dy;
        std::vector<Cell> moved;
    } drags[] = {
        {{1, 1}, 5, 5, {}},                     // a click, and the choice of a tile
        {{1, 1}, 6, 5, {{1, 1}, {2, 1}}},       //
        {{1, 1}, 6, 6, {{1, 1}, {1, 2}}},       // as far down as across
        {{1, 1}, -40, 3, {{0, 1}, {1, 1}}},     //
        {{1, 1}, 3, -300, {{1, 0}, {1, 1}}},    // one cell only
        {{0, 1}, -6, 0, {}},                    // against the frame
        {{5, 6}, 0, 6, {}},                     //
        {{5, 6}, 0, -6, {{5, 5}, {5, 6}}},      //
        {{6, 7}, -60, 0, {}},                   // from beside the field
    };
    play("FW");
    for (const auto& [from, dx, dy, moved] : drags)
    {
        drag(from, dx, dy);
        std::vector<Cell> gone;
        MatchField::forEachCell([&](const Cell& cell) { isGone(cell) ? gone.push_back(cell) : void(); });
        EXPECT_EQ(gone, moved) << from.column << ", " << from.row << " by " << dx << ", " << dy;
        wait(0.5);
        EXPECT_EQ(countGone(), 0);    // they came back
    }
}

TEST_F(SwappingGame, twoTilesAreTappedOneAfterTheOther)
{
    play("FW....");
    click({1, 0});
    click({3, 0});    // another choice
    click({1, 1});
    EXPECT_EQ(countGone(), 0);
    click({1, 0});
    EXPECT_TRUE(isGone({1, 0}) && isGone({1, 1}));
    wait(0.5);
    click({0, 0});    // nothing is chosen any more
    EXPECT_EQ(countGone(), 0);
    game.keyPressed('z');    // nor after new tiles have come
    wait(8);
    click({1, 0});
    EXPECT_EQ(countGone(), 0);
}

TEST_F(SwappingGame, whatReactsMakesRoom)
{
    const struct
    {
        std::string rows;
        int gone, points;
        std::string found;
    } reactions[] = {
        {"FW....", 2, 100 + 10, "Steam"},                     //
        {"LW....", 6, 200 + (4 + 3) * 10, "Cloud"},           // two finds sweep the row away
        {"LA....", 12, 300 - 100 + (10 + 15) * 10, "Mud"},    // three also the column; the sun is known
        {"FW....E", 2, 100 + 10, "Steam"},                    // earth is no neighbour of the steam
        {"FWE...", 3, 100 + 10 + 100 + 20, "Mud"},            // but here
    };
    for (const auto& [rows, gone, points, found] : reactions)
    {
        play(rows);
        drag({0, 0}, 40, 0);
        int mostGone = 0;
        for (int i = 0; i < 200 && !game.field.isAnythingFalling(); ++i)
        {
            mostGone = countGone();
            game.update(16);
        }
        EXPECT_EQ(mostGone, gone) << rows;
        EXPECT_EQ(saved().getInt("score"), points) << rows;
        EXPECT_THAT(savedList("openedElements"), Contains(found)) << rows;
        EXPECT_EQ(flow->getGame("dozovove")->getElement(found)->count, 1) << rows;
        wait(3);
        EXPECT_EQ(countGone(), 0);
        leave();
        flow->resetGame("dozovove");
    }
}

TEST_F(SwappingGame, withoutAMoveTheFieldIsFilledAnew)
{
    open("version = 1.0;openedElements = " + opened + ";fieldContents = " + fieldOf(std::string(42, '.')) + ";");
    wait(1);
    EXPECT_GT(countGone(), 0);
    wait(8);
    EXPECT_EQ(countGone(), 0);
    EXPECT_FALSE(game.field.findMoves().empty());
}

TEST_F(SwappingGame, longFramesLeaveNoTileBetweenCells)
{
    play("FW....");
    drag({0, 0}, 40, 0);
    for (int i = 0; i < 30; ++i)
        game.update(2000);
    ASSERT_EQ(countGone(), 0);
    MatchField::forEachCell([&](const Cell& cell)
                            { EXPECT_EQ(game.field.getTile(cell)->position, MatchField::cellCentre(cell)); });
}

TEST_F(SwappingGame, whoeverLeavesInTheMiddleFindsTheFieldAgain)
{
    play("FW....E");
    const std::vector<std::string> before = game.field.getContents();
    drag({3, 3}, 40, 0);
    wait(0.1);
    leave();
    appear();
    wait(1);
    EXPECT_EQ(game.field.getContents(), before);    // the two have come back to their places

    drag({0, 0}, 40, 0);
    for (int i = 0; i < 100 && !game.field.isAnythingFalling(); ++i)
        game.update(16);
    ASSERT_TRUE(game.field.isAnythingFalling());
    const std::vector<std::string> falling = game.field.getContents();
    leave();
    appear();
    EXPECT_FALSE(game.field.isAnythingFalling());
    EXPECT_EQ(game.field.getContents(), falling);
}

TEST_F(SwappingGame, aNewGameBeginsWithoutTheLastMoveOfTheOldOne)
{
    play("LW....");
    drag({0, 0}, 40, 0);
    leave();
    flow->resetGame("dozovove");
    appear();
    wait(6);
    EXPECT_EQ(saved().getInt("score"), 0);
    EXPECT_FALSE(game.rules.isOpened("Cloud"));
}

TEST_F(SwappingGame, aNewGameTellsOfEachFind)
{
    std::vector<std::string> counts;
    Ear ear({"e_bj_open_element"},
            [&](const Event& event) { counts.push_back(event.data.as<JsonDocument>()->toString()); });
    open("");
    EXPECT_THAT(counts, ElementsAre(R"({"value":[5,30],"playAni":true})",    // Steam
                                    R"({"value":[5,30],"playAni":true})",    // in the other order
                                    R"({"value":[5,30],"playAni":false})"));
}

TEST_F(SwappingGame, aPauseHoldsEverythingUntilThePlayerGoesOnOrLeaves)
{
    play("FW....");
    drag({0, 0}, 40, 0);
    game.keyPressed('p');
    wait(2);
    EXPECT_FALSE(game.rules.isOpened("Steam"));
    drag({3, 3}, 40, 0);
    EXPECT_EQ(countGone(), 2);
    game.keyPressed('p');
    wait(0.3);
    EXPECT_TRUE(game.rules.isOpened("Steam"));

    game.keyPressed('p');
    leave();
    appear();
    EXPECT_FALSE(game.isPaused());
}

TEST_F(SwappingGame, brokenSavesDoNoHarm)
{
    const std::string field = ";fieldContents = " + fieldOf("FW" + std::string(40, '.')) + ";";
    const struct
    {
        std::string text;
        int score, level;
    } saves[] = {
        {"version = 1.0;score = 70;level = 2;openedElements = " + opened + field, 70, 2},
        {"version = 1.0;score = 70;level = 99;openedElements = " + opened + field, 70, 4},
        {"version = 1.0;score = 70;level = -3;openedElements = " + opened + field, 70, 0},
        {"version = 1.1;score = 70;level = 2;openedElements = " + opened + field, 0, 0},
        {"version = 1.0;score = 70;level = 2;openedElements = " + opened + ";fieldContents = Fire,Water;", 0, 0},
        {"version = 1.0;score = 70;level = 2;openedElements = Nonsense" + field, 0, 0},    // nothing would ever react
        {"", 0, 0},
    };
    for (const auto& [text, score, level] : saves)
    {
        open(text);
        wait(4);
        EXPECT_EQ(countGone(), 0) << text;
        EXPECT_EQ(saved().getInt("score"), score) << text;
        EXPECT_EQ(saved().getInt("level"), level) << text;
        leave();
    }
}

TEST_F(SwappingGame, anOptionForChildrenHidesElementsAndForgetsNone)
{
    opened += ",Vodka";
    config.setBool("options_kids_safe", true);
    flow->applyKidsSafeOption();
    play("WS....FW");
    EXPECT_FALSE(game.rules.isOpened("Vodka"));
    EXPECT_EQ(game.rules.findReaction("Water", "Sun"), nullptr);
    leave();

    config.setBool("options_kids_safe", false);
    flow->applyKidsSafeOption();
    appear();
    EXPECT_TRUE(game.rules.isOpened("Vodka"));
    EXPECT_NE(game.rules.findReaction("Water", "Sun"), nullptr);
}

TEST_F(SwappingGame, aNewGameAfterABrokenSaveOwesNothingToTheOldOne)
{
    config.setBool("options_kids_safe", true);
    flow->applyKidsSafeOption();
    open("version = 1.0;openedElements = " + opened + ",Vodka;fieldContents = Fire,Water;");
    EXPECT_THAT(savedList("openedElements"), Not(Contains("Vodka")));
}

// Screens that were left are deleted later, and say once more that they disappear.
TEST_F(SwappingGame, theScreenForgetsTheGameThatItHasLeft)
{
    play("FW....");
    leave();
    flow->getGame("dozovove")->set("userData", "of the next player");
    leave();
    EXPECT_EQ(flow->getGame("dozovove")->get("userData"), "of the next player");
    flow->reload();    // no game is the same afterwards
    leave();
    appear();
    EXPECT_EQ(saved().getString("version"), "1.0");
}

TEST_F(SwappingGame, aLevelEndsOnceEnoughIsFound)
{
    for (int i = 0; i < 22; ++i)
        opened += "," + thing(i);
    play("FW....");
    drag({0, 0}, 40, 0);    // the thirtieth
    wait(1);
    EXPECT_TRUE(messages.empty());    // new tiles fall first
    wait(6);
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_EQ(saved().getInt("level"), 1);
    const std::vector<std::string> waiting = game.field.getContents();
    wait(1);
    EXPECT_TRUE(game.field.isAnythingFalling());    // until the player has read it
    game.dialogClosed(nullptr, 1);
    wait(4);
    EXPECT_FALSE(game.field.isAnythingFalling());
    EXPECT_EQ(game.field.getContents(), waiting);
}

TEST_F(SwappingGame, theVoidComesForFree)
{
    for (int i = 0; i < 92; ++i)
        opened += "," + thing(i);
    play("FW....", "level = 3;");
    EXPECT_FALSE(game.rules.isOpened("Void"));
    drag({0, 0}, 40, 0);
    wait(4);
    EXPECT_THAT(savedList("openedElements"), Contains("Void"));
    EXPECT_THAT(game.field.getContents(), Each(Not("Void")));
}
