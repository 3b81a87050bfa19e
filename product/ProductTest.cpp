/*
 * Tests the product's own parts against a tiny game written into the test's files. Product sets up
 * the games, and the fixtures built on it add a list of medals or an autoplay that is answered by
 * the test. Most tests change the state by hand, send the event that the running part listens to,
 * and look at the messages, commands or medals that come of it. Files are written before the part
 * that reads them is started.
 */
#include "game/GameFixture.h"
#include "hog/model/HOGGameMng.h"
#include "product/AchievementsCheckerQuorvane.h"
#include "product/QuorvaneGame.h"
#include "product/qvAutoPlayGame.h"
#include "progression/achievements/AchievementsMng.h"
#include "ui/Layout.h"

#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Pair;

// Two main games and a quest, each finished with its second element.
struct Product : testing::Test, GameFixture
{
    Product()
    {
        write("quorvane.xml",
              R"(<Game><Package name="main_game_1" file="main_game_1.xml" next="main_game_2" unlocked="1"/>
            <Package name="main_game_2" file="main_game_2.xml" unlocked="1"/>
            <Package name="quest_2" file="quest_2.xml" unlocked="1"/></Game>)");
        // Each game starts with Fire and has one reaction, Fire with Fire to Life. Opening Life
        // therefore makes 2 of 2 elements.
        for (const char* package : {"main_game_1", "main_game_2"})
            writeEpisode(package, "<GameType>main</GameType><Start><Element>Fire</Element></Start>",
                         "<Element group='a'>Fire</Element><Element group='b'>Life</Element>", "Fire,Fire,Life");
        writeEpisode("quest_2", "<GameType>quest</GameType><Start><Element>Fire</Element></Start>",
                     "<Element group='a'>Fire</Element><Element group='b'>Life</Element>", "Fire,Fire,Life");
        // Comes after the writes, because the packages and episodes have to be there when the flow
        // loads them.
        start();
        flow->setCurrentGame("main_game_1");
    }
};

struct Achievements : Product
{
    Achievements()
    {
        std::string all;
        // Medals that are not listed here cannot turn up in the result of check().
        for (const char* id : {"605742", "605752", "605762", "605772", "605782", "605822", "605862", "605892", "605962",
                               "605982", "605992", "740512"})
            all += "<Achievement openfeintid='" + std::string(id) + "'/>";
        write("achievements.xml", "<Achievements>" + all + "</Achievements>");
        achievements.emplace();
    }

    std::set<std::string> check(const std::string& line = "")
    {
        // Starts each call from nothing, so the result holds what this one check gave and nothing
        // from earlier ones.
        achievements->resetAll();
        const Game& game = *flow->getCurrentGame();
        AchievementsCheckerQuorvane().check(*achievements, line, game.getOpenedElements(), game.getOpenedGroups());
        std::set<std::string> given;
        // Only medals already done are collected. One that was given with a delay is left out,
        // which is why "Reviewer" expects an empty set.
        for (const auto& [id, achievement] : achievements->getAchievements())
            if (achievement.done)
                given.insert(id);
        return given;
    }

    std::optional<AchievementsMng> achievements;
};

TEST_F(Achievements, areGivenForWhatHappens)
{
    const struct
    {
        const char* line;
        std::set<std::string> given;
    } cases[] = {
        {"", {}},         {"Fire,Water,Steam,\n", {}},       {"Fire,Fire,Life,\n", {"605892"}},
        {"Reviewer", {}}, {"Fan Club Member\n", {"605962"}}, {"Follower", {"605982"}},
        {"Mana,25", {}},
    };
    for (const auto& [line, expected] : cases)
        EXPECT_EQ(check(line), expected) << line;
    // The "Reviewer" case lies three checks back, so the delay has to survive the resets in
    // between.
    EXPECT_EQ(achievements->getAchievement("605992")->dt, 60) << "time to write the review";
}

TEST_F(Achievements, areGivenForGamesThatAreFinishedWithFewHints)
{
    const struct
    {
        const char* hints;
        bool few;
    } cases[] = {{"0", true}, {"1", true}, {"2", false}};
    Game& game = *flow->getCurrentGame();
    game.openElement("Life");
    // All elements are found, yet there is no medal for finishing: a main game needs its completed
    // flag, which is set in the next step.
    EXPECT_THAT(check(), ElementsAre("605752"));
    game.setCompleted(true);
    for (const auto& [hints, few] : cases)
    {
        // The limit for the first game is 2, so 1 is the highest number that still counts as few.
        game.set("HINT_USED", hints);
        const std::set<std::string> given = check();
        EXPECT_TRUE(given.contains("605772"));
        EXPECT_EQ(given.contains("605822"), few) << hints;
    }

    flow->setCurrentGame("quest_2");
    EXPECT_FALSE(check().contains("605862"));
    // For a quest the found elements are enough. Life completes the count here without a call of
    // setCompleted().
    flow->getCurrentGame()->openElement("Life");
    EXPECT_TRUE(check().contains("605862"));
    EXPECT_FALSE(check().contains("605752")) << "only the main games count";
}

TEST_F(Product, asksForARatingAtTheListedMoments)
{
    QuorvaneGame product;
    product.start();
    // Plays one round: a reaction, the two screens that show it, then the groups. Returns how many
    // messages came in this round, as the list is emptied first.
    const auto react = [&]
    {
        messages.clear();
        sendEvent("event_element_reaction");
        for (const char* screen : {"Reaction", "ReactionResult"})
        {
            currentLayout = screen;
            sendEvent("event_widget_did_change");
            EXPECT_THAT(messages, IsEmpty()) << "the new element comes first";
        }
        currentLayout = "Groups";
        sendEvent("event_widget_did_change");
        return messages.size();
    };
    config.setBool("config_should_suggest_rate_and_review", true);
    // One element is open, so the moment fits; the missing review page alone must hold the
    // question back.
    config.setString("config_when_suggest_rate_and_review", "[1]");
    const std::string help = "support_url https://example.com/help\n", reviews = "review https://example.com/stars\n";
    setServices(help);
    EXPECT_EQ(react(), 0) << "nowhere to send those who like it";
    setServices(help + reviews);
    // Neither entry fits the single open element. With Life there are two, and 2.9 is expected to
    // match them, its fraction dropped.
    config.setString("config_when_suggest_rate_and_review", "[5, 2.9]");
    EXPECT_EQ(react(), 0);
    flow->getCurrentGame()->openElement("Life");
    EXPECT_EQ(react(), 1);
    EXPECT_EQ(react(), 0) << "still the same count";

    config.setString("config_when_suggest_rate_and_review", "");
    react();
    EXPECT_FALSE(config.getBool("config_should_suggest_rate_and_review"));
    product.stop();
}

// The garden opens with an element that only the second player has.
TEST_F(Product, leavesEachPlayerTheirOwnHiddenPictures)
{
    // Written before the product starts, so that the manager finds the garden among its games.
    write("hog/hog.xml", "<Games><Game>data/hog/garden.xml</Game></Games>");
    write("hog/garden.xml", "<Game id='garden'><Unlocked>0</Unlocked><UnlockedElements>Life</UnlockedElements></Game>");
    QuorvaneGame product;
    product.start();
    // This reference is used again after the reload, so reloading must refresh the manager in
    // place and not replace it.
    const HOGGameMng& pictures = *getHOGGames();
    EXPECT_FALSE(pictures.getGame("garden")->isUnlocked());

    // The folder changes and its files are put there before the reload, which is to read the
    // second player's state and not the first one's.
    setSaveFolder("save/Ben");
    device.files["save/Ben/main_game_1_save.xml"] = "<Save><ElementList><Element name='Life'/></ElementList></Save>";
    device.files["save/Ben/hog_garden_save.xml"] = "<Game><Unlocked>1</Unlocked><VisitedCount>7</VisitedCount></Game>";
    IReload::reloadAll();
    // The number 7 stands only in the second player's file, so it proves that the file was read.
    EXPECT_EQ(pictures.getGame("garden")->visitedCount, 7);
    product.stop();
}

// Answers like the playfield: each hint makes a reaction.
struct Autoplay : Product, CommandHandler
{
    Autoplay()
    {
        // Registered before begin(), because that call already sends the command to play the first
        // episode.
        getCommandHandlerRegistry()["cur_layout"] = this;
        autoplay.begin();
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>& parameters) override
    {
        // Counts the hints and still passes the command on, so that the fixture can deal with it
        // as usual.
        if (name == "initialize")
            ++hints;
        return GameFixture::handleCommand(name, parameters);
    }
    void arrive(const std::string& name)
    {
        currentLayout = name;
        // The layout lives only until this method returns, so listeners may use it during the
        // event but not keep it.
        Layout layout;
        layout.layoutId = name;
        sendEvent("event_layout_did_change", nullptr, &layout);
    }

    qvAutoPlayGame autoplay;
    int hints = 0;
};

TEST_F(Autoplay, makesOneReactionAfterAnother)
{
    EXPECT_THAT(commands, ElementsAre(Pair("play_episode", ElementsAre("main_game_1", "", "1"))));
    arrive("Groups");
    EXPECT_EQ(hints, 1) << "the first at once";
    arrive("ReactionResult");
    EXPECT_THAT(commands.back(), Pair("layout", ElementsAre("back")));
    arrive("Groups");
    // After 1900 the next hint is still to come; it has to follow within the 37'000 after that.
    scheduler.update(1900);
    EXPECT_EQ(hints, 1);
    scheduler.update(37'000);
    EXPECT_EQ(hints, 2);

    // With both main games done no further hint is asked for, and the autoplay leaves for the menu
    // although quest_2 is still open.
    flow->getGame("main_game_1")->setCompleted(true);
    flow->getGame("main_game_2")->setCompleted(true);
    arrive("Groups");
    scheduler.update(37'000);
    EXPECT_EQ(hints, 2);
    EXPECT_THAT(commands.back(), Pair("layout", ElementsAre("MainMenu")));
}

TEST_F(Autoplay, endsWhenThePlayfieldIsTouched)
{
    arrive("Groups");
    arrive("ReactionResult");
    // A touch on the result screen is expected to change nothing: the last command is still the
    // "back" sent on arrival. Only the touch on the groups leads to the menu.
    sendEvent("e_user_interaction");
    EXPECT_THAT(commands.back(), Pair("layout", ElementsAre("back")));
    arrive("Groups");
    sendEvent("e_user_interaction");
    EXPECT_THAT(commands.back(), Pair("layout", ElementsAre("MainMenu")));
    scheduler.update(37'000);
    // The one hint is from the first arrival. The one that was due after the second must not come
    // once the autoplay has ended.
    EXPECT_EQ(hints, 1);
}
