/*
 * Runs the achievements manager against a small made-up product: three achievements, two packages
 * and a checker that only writes down what it hears. The tests send game events or move the
 * scheduler on, then look at the manager, the notification log or the saved file. A restart is
 * played by building manager and log anew over the same device files, so what the new manager
 * knows must have been saved.
 */
#include "game/GameFixture.h"
#include "progression/achievements/AchievementsMng.h"
#include "progression/achievements/IAchievementsChecker.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

struct Achievements : testing::Test, GameFixture
{
    // The manager comes last: its constructor reads the definitions, so the files, the current
    // game and the checker's factory have to be there before it.
    Achievements()
    {
        device.files["data/data/achievements.xml"] = R"(<Achievements>
            <Achievement openfeintid="701332" name="STREAK" image="kite.png"/>
            <Achievement openfeintid="go_to_main_game_2" name="ON"/>
            <Achievement openfeintid="go_to_quest_1" name="ASIDE"/></Achievements>)";
        write("quorvane.xml", R"(<Game><Package name="main_game_2" file="main_game_2.xml" unlocked="1"/>
            <Package name="quest_1" file="quest_1.xml" unlocked="1"/></Game>)");
        for (const char* package : {"main_game_2", "quest_1"})
            writeEpisode(package, "<Start><Element>Fire</Element></Start>", "<Element group='a'>Fire</Element>", "");
        start();
        flow->setCurrentGame("quest_1");
        registerFactory<Checker>("achievements_checker");
        achievements.emplace();
    }
    // The registry isn't a member of the fixture, so the entry made in the constructor is taken
    // out by hand.
    ~Achievements() override { factoryRegistry().erase("achievements_checker"); }

    // Writes down what it is told.
    struct Checker : IAchievementsChecker
    {
        void check(AchievementsMng&, const std::string& line, const Game::ElementMap& elements,
                   const Game::GroupMap&) override
        {
            // Of the elements only their number is kept. With Fire alone opened, a line ends in
            // "/1".
            lines.push_back(line + "/" + std::to_string(elements.size()));
        }
        // Static, because a checker is made anew for each happening and the lines have to outlast
        // it.
        static inline std::vector<std::string> lines;
    };

    void startAgain()
    {
        // The old manager goes before the log is replaced, and the new log is there before the new
        // manager, which may have news to tell while it loads.
        achievements.reset();
        notifications.emplace();
        achievements.emplace();
    }
    void discover(int times)
    {
        for (int i = 0; i < times; ++i)
            sendEvent("event_element_discovered");
    }
    std::vector<std::string> getNews() const
    {
        std::vector<std::string> news;
        // An empty icon leaves two spaces in a row, as in "ON  Achievements".
        for (const auto& info : notifications->getNotifications())
            news.push_back(info->message + " " + info->icon + " " + info->clickParam);
        return news;
    }

    std::optional<AchievementsMng> achievements;
};

TEST_F(Achievements, fiveDiscoveriesWithoutAMissAreOneForGood)
{
    // Four, a miss and four more never make five in a row. The undo doesn't break the second run,
    // so two more bring it to six, and the sixth adds no second line to the news.
    discover(4);
    sendEvent("event_element_reaction_failed");
    discover(4);
    EXPECT_FALSE(achievements->isAchievementDone("701332"));
    sendEvent("event_puzzle_undo_use");    // no miss
    discover(2);
    EXPECT_TRUE(achievements->isAchievementDone("701332"));
    EXPECT_THAT(getNews(), ElementsAre("STREAK kite.png Achievements"));

    startAgain();
    EXPECT_TRUE(achievements->isAchievementDone("701332"));
    EXPECT_EQ(getNews().size(), 1u);

    achievements->resetAll();
    // One discovery right after the reset isn't enough, so the run was reset too; 1 + 4 make five
    // again.
    discover(1);
    EXPECT_FALSE(achievements->isAchievementDone("701332")) << "it is earned anew";
    discover(4);
    EXPECT_TRUE(achievements->isAchievementDone("701332"));

    // The other folder holds no saved achievements, so the reload must leave nothing done.
    saveFolder = "save/bob";
    IReload::reloadAll();
    EXPECT_FALSE(achievements->isAchievementDone("701332")) << "another player's";
}

TEST_F(Achievements, aDelayedOneCountsDownAlsoAfterARestart)
{
    achievements->completeAchievement(60, "701332");
    // The scheduler counts in milliseconds, the delay in seconds: 60 - 30 leaves the 30 that the
    // restart has to bring back, 20 more leave 10 without news, and the last 10 complete it.
    scheduler.update(30'000);
    startAgain();
    EXPECT_EQ(achievements->getAchievement("701332")->dt, 30);
    scheduler.update(20'000);
    EXPECT_THAT(getNews(), IsEmpty());
    scheduler.update(10'000);
    EXPECT_TRUE(achievements->isAchievementDone("701332"));
    EXPECT_EQ(getNews().size(), 1u);
}

TEST_F(Achievements, newsThatGotLostAreToldAtTheNextStart)
{
    // The first entry is done but has no mark that the player was told. The second has an id that
    // the definitions lack.
    device.files["save/achievements_save.xml"] = R"(<Achievements><Achievement openfeintid="701332" done="1"/>
        <Achievement openfeintid="of a newer game" done="1"/></Achievements>)";
    // Each start must end with exactly one entry, so the second neither loses the news nor doubles
    // it.
    for (int start = 0; start < 2; ++start)
    {
        startAgain();
        EXPECT_EQ(getNews().size(), 1u);
    }
    achievements->completeAchievement(0, "go_to_quest_1");
    // The queue has to be finished before the file is looked at.
    SaveQueue::instance().finish();
    EXPECT_THAT(device.files["save/achievements_save.xml"], testing::HasSubstr("of a newer game"));
}

TEST_F(Achievements, theNextPartOfTheJourneyIsReachedEachTimeAnew)
{
    for (const char* game : {"main_game_2", "quest_1"})
    {
        flow->setCurrentGame(game);
        sendEvent("event_step_next_episode");
        sendEvent("event_step_next_episode");
    }
    // Four events give three lines: the main game's is told both times and doesn't stay done, the
    // quest's is told once and does.
    EXPECT_THAT(getNews(), ElementsAre("ON  Achievements", "ON  Achievements", "ASIDE  Achievements"));
    EXPECT_FALSE(achievements->isAchievementDone("go_to_main_game_2"));
    EXPECT_TRUE(achievements->isAchievementDone("go_to_quest_1"));
}

TEST_F(Achievements, theCheckerHearsWhatHappens)
{
    // The list is static and may still hold lines from the tests before.
    Checker::lines.clear();
    sendTextEvent("event_check_achievement", nullptr, "Fire,Water,Steam,\n");
    sendEvent("event_check_achievement");
    good("mana").spend(25);
    sendEvent("event_inapp_buy");
    EXPECT_THAT(Checker::lines, ElementsAre("Fire,Water,Steam,\n/1", "/1", "Mana,25/1", "Fan Club Member\n/1"));
}
