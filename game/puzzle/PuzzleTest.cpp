#include "game/GameFixture.h"
#include "game/ReactionMessage.h"
#include "game/puzzle/PuzzleGame.h"

#include <gtest/gtest.h>

namespace
{
LogicReactionInfo reaction(const std::string& first, const std::string& second, SortedNames results)
{
    ReactionResult result;
    result.names = std::move(results);
    return LogicReactionInfo({first, second}, result);
}
}

TEST(PuzzleSolver, findsTheShortestWay)
{
    const PuzzleSolver solver(ReactionTable({
                                  reaction("Egg", "Egg", {"Nest"}),
                                  reaction("Egg", "Fire", {"Meal", "Fire"}),
                                  reaction("Fire", "Tree", {"Ash"}),
                                  reaction("Hen", "Seed", {"Egg", "Hen"}),
                                  reaction("Meal", "Tree", {"Feast"}),
                                  reaction("Nest", "Tree", {"Feast"}),
                              }),
                              "Feast");
    const ReactionSource layEgg("Hen", "Seed");

    const struct
    {
        const char* what;
        PuzzleSolver::Stock stock;
        std::vector<ReactionSource> made;
        int steps;    // -1: there is no way
        std::string first;
    } cases[] = {
        {"held already", {{"Feast", 1}}, {}, 0, ""},
        {"last step", {{"Meal", 1}, {"Tree", 1}}, {}, 1, "Meal,Tree"},
        {"shorter of two ways", {{"Hen", 1}, {"Seed", 3}, {"Fire", 1}, {"Tree", 1}}, {}, 3, "Hen,Seed"},
        {"the other when the shorter is closed", {{"Hen", 1}, {"Seed", 2}, {"Tree", 1}}, {}, 4, "Hen,Seed"},
        {"one egg is no pair", {{"Egg", 1}, {"Tree", 1}}, {}, -1, ""},
        {"two are", {{"Egg", 2}, {"Tree", 1}}, {}, 2, "Egg,Egg"},
        {"a reaction is made three times", {{"Hen", 1}, {"Seed", 9}, {"Tree", 1}}, {layEgg, layEgg}, -1, ""},
        {"one time less before", {{"Hen", 1}, {"Seed", 9}, {"Tree", 1}}, {layEgg}, 4, "Hen,Seed"},
        {"strange elements", {{"Robot", 5}}, {{"Robot", "Robot"}}, -1, ""},
    };
    for (const auto& [what, stock, made, steps, first] : cases)
    {
        const std::optional<PuzzleSolver::Solution> solution = solver.solve(stock, made);
        EXPECT_EQ(solution ? solution->steps : -1, steps) << what;
        EXPECT_EQ(solution ? joinNames(solution->firstReaction.source) : "", first) << what;
    }
}

struct PuzzleGameTest : testing::Test, GameFixture
{
    // Reactions use up their elements, so a hen lays only while there is seed.
    void startFarm(const std::string& more = "")
    {
        write("quorvane.xml", R"(<Game><Package name="farm" file="farm.xml" unlocked="1"/></Game>)");
        writeEpisode("farm",
                     R"(<GameType>puzzle</GameType>
                        <Start><Element>Hen</Element><Element count="3">Seed</Element><Element>Fire</Element></Start>
                        <Properties>
                            <Property key="targetElement">Meal</Property>
                            <Property key="filteredReactions">farm_reactions.csv</Property>
                            <Property key="minimumReactions">4</Property>
                        </Properties>)" +
                         more,
                     R"(<Element group="Animals">Hen</Element><Element group="Food">Seed</Element>
                        <Element group="Food">Egg</Element><Element group="Food">Meal</Element>
                        <Element group="Energy">Fire</Element><Element group="Energy">Ash</Element>)",
                     "Hen, Seed, Egg, Hen\nEgg, Fire, Meal\nFire, Seed, Ash\nEgg, Egg, Hen\n");
        start().setCurrentGame("farm");
        game = dynamic_cast<PuzzleGame*>(flow->getCurrentGame());
        ASSERT_TRUE(game);
    }

    void make(const std::string& first, const std::string& second) { game->makeReaction({first, second}); }
    int count(const std::string& element) { return game->getElement(element)->count; }
    std::string opened()
    {
        std::string names;
        for (const auto& [name, element] : game->getOpenedElements())
            names += name + std::to_string(element->count) + " ";
        return names;
    }
    std::pair<int, int> progress()
    {
        const Game::Progress counts = game->getProgressCounts();
        return {counts.done, counts.total};
    }

    PuzzleGame* game = nullptr;
};

TEST_F(PuzzleGameTest, reactionsUseUpTheirElementsAndCanBeTakenBack)
{
    startFarm();
    EXPECT_EQ(opened(), "Fire1 Hen1 Seed3 ");
    EXPECT_EQ(progress(), std::pair(2, 4));
    EXPECT_FALSE(game->unlocked) << "nobody has played yet";

    make("Hen", "Seed");
    EXPECT_EQ(opened(), "Egg1 Fire1 Hen1 Seed2 ");
    EXPECT_EQ(game->getGroupElements("Food", false).size(), 3u);
    EXPECT_EQ(joinNames(game->findHintReaction().source), "Egg,Fire");
    EXPECT_FALSE(game->completed);

    make("Egg", "Fire");
    EXPECT_EQ(opened(), "Hen1 Meal1 Seed2 ");
    EXPECT_FALSE(game->getOpenedGroups().contains("Energy"));
    EXPECT_TRUE(game->completed);
    EXPECT_EQ(progress(), std::pair(4, 4));
    EXPECT_TRUE(joinNames(game->findHintReaction().source).empty());

    game->set("showWinDlg", "1");
    game->undoLastReaction();
    EXPECT_EQ(opened(), "Egg1 Fire1 Hen1 Seed2 ");
    EXPECT_FALSE(game->completed);
    EXPECT_EQ(game->get("showWinDlg") + game->get("gameWin"), "01");
    const auto undone = ReactionMessage::fromText(messageQueue.getMessage("REACTION_ELEMENTS"));
    EXPECT_EQ(undone.game + " " + undone.sources.at(0), "farm Meal");
    EXPECT_EQ(undone.results.at(0).name + " " + undone.results.at(1).name, "Egg Fire");
    EXPECT_TRUE(undone.isUndo && !undone.results[0].isNew);
    game->undoLastReaction();
    game->undoLastReaction();
    EXPECT_EQ(opened(), "Fire1 Hen1 Seed3 ");
}

TEST_F(PuzzleGameTest, aDeadEndHoldsTheProgressUntilAnUndo)
{
    startFarm();
    const auto atStart = progress();
    make("Hen", "Seed");
    make("Fire", "Seed");
    EXPECT_EQ(progress(), std::pair(3, 4));
    EXPECT_TRUE(joinNames(game->findHintReaction().source).empty());
    make("Hen", "Seed");
    EXPECT_EQ(progress(), std::pair(3, 4));

    flow->setCurrentGame("farm");    // from the menu: reads the save
    EXPECT_EQ(progress(), std::pair(3, 4));
    EXPECT_EQ(opened(), "Ash1 Egg2 Hen1 ");

    game->undoLastReaction();
    EXPECT_EQ(progress(), std::pair(3, 4));
    game->undoLastReaction();
    EXPECT_EQ(joinNames(game->findHintReaction().source), "Egg,Fire");
    game->undoLastReaction();
    EXPECT_EQ(progress(), atStart);
}

TEST_F(PuzzleGameTest, whoWinsInSpiteOfADeadEndHasAllProgress)
{
    startFarm();
    game->getElement("Seed")->count = 9;
    for (int i = 0; i < 4; ++i)
        make("Hen", "Seed");    // more often than the solver would
    make("Egg", "Egg");
    make("Egg", "Egg");
    EXPECT_EQ(progress(), std::pair(3, 4));
    make("Hen", "Seed");
    make("Egg", "Fire");
    EXPECT_TRUE(game->completed);
    EXPECT_EQ(progress(), std::pair(4, 4));
}

TEST_F(PuzzleGameTest, aSaveOfAnOlderPuzzleGivesWayToTheStart)
{
    const std::string old = R"(<Save><ElementList><Element name="Tractor" count="2"/>)";
    const std::string made =
        R"(<Reaction count="1"><Source><Element name="Hen"/><Element name="Seed"/></Source></Reaction>)";
    const std::pair<std::string, std::string> cases[] = {
        {old + "</ElementList></Save>", "Fire1 Hen1 Seed3 "},
        {old + R"(<Element name="Seed"/></ElementList></Save>)", "Fire1 Hen1 Seed3 "},
        {old + R"(<Element name="Egg"/></ElementList><AllReactions>)" + made + "</AllReactions></Save>", "Egg1 "},
    };
    for (const auto& [save, elements] : cases)
    {
        flow.reset();
        SaveQueue::instance().finish();
        device.files[getSavePath("farm_save.xml")] = save;
        startFarm();
        EXPECT_EQ(opened(), elements) << save;
    }
}

TEST_F(PuzzleGameTest, whatWasGivenBeforeTheFirstReactionIsThereAtTheNextVisit)
{
    startFarm(R"(<Reset><Element>Ash</Element></Reset>
                 <Actions><Condition id="a" class="initial"><Action id="1" cmd="open_element" param="Egg"/></Condition>
                 </Actions>)");
    flow->resetGame("farm");
    flow->script.run();
    flow->script.completePendingCommand();
    EXPECT_EQ(opened(), "Ash1 Egg1 Fire1 Hen1 Seed3 ");

    SaveQueue::instance().finish();
    start().setCurrentGame("farm");
    game = dynamic_cast<PuzzleGame*>(flow->getCurrentGame());
    EXPECT_EQ(opened(), "Ash1 Egg1 Fire1 Hen1 Seed3 ");
}

TEST_F(PuzzleGameTest, aPairNeedsItsUnitsAndItsResultsNeedRoom)
{
    startFarm();
    make("Hen", "Seed");
    EXPECT_FALSE(game->hasSourceElements({"Egg", "Egg"}));
    EXPECT_FALSE(game->hasSourceElements({"Egg", "Robot"}));
    make("Hen", "Seed");
    EXPECT_TRUE(game->hasSourceElements({"Egg", "Egg"}));

    // Food: two eggs and a seed
    const struct
    {
        ReactionSource source;
        SortedNames results;
        int limit;
        bool fits;
    } cases[] = {
        {{"Hen", "Hen"}, {"Meal"}, 4, true},         {{"Hen", "Hen"}, {"Meal"}, 3, false},
        {{"Hen", "Egg"}, {"Meal", "Egg"}, 4, true},  {{"Hen", "Hen"}, {"Meal", "Egg"}, 4, false},
        {{"Egg", "Egg"}, {"Hen", "Robot"}, 2, true}, {{"Egg", "Egg"}, {}, 0, true},
    };
    for (const auto& [source, results, limit, fits] : cases)
    {
        ReactionResult result;
        result.names = results;
        EXPECT_EQ(game->hasFreeSlots(source, result, limit), fits) << joinNames(source) << " = " << joinNames(result);
    }
}

TEST_F(PuzzleGameTest, aHundredReactionsCanBeTakenBack)
{
    startFarm();
    game->getElement("Seed")->count = 200;
    for (int i = 0; i < 101; ++i)
        make("Hen", "Seed");
    for (int i = 0; i < 200; ++i)
        game->undoLastReaction();
    EXPECT_EQ(count("Egg"), 1);
    EXPECT_EQ(count("Seed"), 199);
}

// With the files of the game itself.
struct PuzzlesOfTheGame : testing::Test, GameFixture
{
    ContentDevice content;
};

TEST_F(PuzzlesOfTheGame, areWonByFollowingTheHints)
{
    start();
    int puzzles = 0;
    for (const std::string& package : flow->packageList.getPackageNames())
    {
        auto* game = dynamic_cast<PuzzleGame*>(flow->getGame(package));
        if (!game)
            continue;

        ++puzzles;
        const int steps = game->getProgressCounts().total;
        for (int done = 0; done < steps; ++done)
        {
            ASSERT_EQ(game->getProgressCounts().done, done) << package;
            const ReactionSource next = game->findHintReaction().source;
            ASSERT_TRUE(game->hasSourceElements(next)) << package << ": " << joinNames(next);
            ASSERT_TRUE(game->hasFreeSlots(next, game->findReactionResult(next), 10)) << package;
            game->makeReaction(next);
        }
        EXPECT_TRUE(game->completed) << package;
    }
    EXPECT_EQ(puzzles, 6);
}
