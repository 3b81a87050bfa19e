/*
 * Checks the model of the games from descriptor to save, without a screen. A test writes
 * descriptors or saves to the files of the fixture, lets the manager reload, and then plays
 * through tasks, notices or starts and compares what came of them. The order matters: files have
 * to be in place before the reload that reads them, and a reload replaces the games, so references
 * to them have to be fetched again.
 */
#include "core/Random.h"
#include "core/TestEar.h"
#include "hog/HOGFixture.h"
#include "ui/JMessageBox.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace
{
std::vector<std::string> namesOf(const HOGTask::Items& items)
{
    std::vector<std::string> names;
    for (const HOGItemObject* item : items)
        names.push_back(item->name);
    return names;
}
}

struct HOGModel : testing::Test, HOGFixture
{
    // The reference holds until the next reload, thus until the next make().
    HOGGame& make(const std::string& descriptor, const std::string& things = "a b c d e")
    {
        addGame("hog_game_0", descriptor, things);
        games().reload();
        return *games().getGame("hog_game_0");
    }
};

TEST_F(HOGModel, aTaskAsksForWhatItsScenarioNames)
{
    const std::string named =
        "<Objects><Object name='d'/><Object name='nobody'/><Object name='b'/></Objects></Scenario>";
    // "asked" counts the items to find and "around" those that merely lie there. With of='4', two
    // named items leave 4 - 2 = 2 around, though eight things exist; of='0' sets no limit, so 5 -
    // 2 = 3 remain. "nobody" names no thing and drops out. Nine wanted from three things give
    // three. Mode 2 takes only the two things with ":o", mode 4 only the one with ":r". Without
    // names or a number nothing is asked for, and the task counts as found at once.
    const struct
    {
        std::string scenario, things;
        int asked, around;
    } cases[] = {
        {"<Scenario id='s' mode='1' of='0'>" + named, "a b c d e", 2, 3},
        {"<Scenario id='s' mode='1' of='4'>" + named, "a b c d e f g h", 2, 2},
        {"<Scenario id='s' mode='1' objects='3'/>", "a b c d e", 3, 2},
        {"<Scenario id='s' mode='1' objects='3' of='4'/>", "a b c d e", 3, 1},
        {"<Scenario id='s' mode='1' objects='9'/>", "a b c", 3, 0},
        {"<Scenario id='s' mode='2' objects='3'/>", "a:o b c:o d:r e", 2, 3},
        {"<Scenario id='s' mode='4' objects='3'/>", "a:o b c:o d:r e", 1, 4},
        {"<Scenario id='s' mode='1'/>", "a b c", 0, 3},
    };
    for (const auto& [scenario, things, asked, around] : cases)
    {
        HOGTask& task = make(scenario, things).task;
        task.activate();
        EXPECT_EQ(task.getActiveItems().size(), asked) << scenario;
        EXPECT_EQ(task.getDecorations().size(), around) << scenario;
        EXPECT_EQ(task.allFound(), asked == 0) << scenario;
    }
    HOGTask& task = make("<Scenario id='s' mode='1'>" + named).task;
    task.activate();
    // The items come in the order of the scenario, d before b, not in that of the things.
    EXPECT_THAT(namesOf(task.getActiveItems()), ElementsAre("d", "b"));
}

TEST_F(HOGModel, scenariosTakeTurnsAndTheLastOneStays)
{
    // Each thing is marked "or", so that it suits every mode, and mode 7 combines 1, 2 and 4.
    HOGGame& game =
        make("<Scenario id='words' mode='1' objects='2' repeat='2'/><Scenario id='any' mode='7' objects='2'/>",
             "a:or b:or c:or");
    std::vector<std::string> scenarios;
    std::set<int> modes;
    for (int i = 0; i < 200; ++i)
    {
        game.task.activate();
        scenarios.push_back(game.task.getScenario()->id);
        // Rounds 0 and 1 belong to "words", which repeats twice and has one mode. The other 198
        // belong to "any", plenty to meet each of its three modes.
        if (i >= 2)
            modes.insert(game.task.getMode());
        game.task.finish();
    }
    // Four entries show the change after two rounds and that "any" follows itself; the rest would
    // only repeat it.
    scenarios.resize(4);
    EXPECT_THAT(scenarios, ElementsAre("words", "words", "any", "any"));
    EXPECT_THAT(modes, ElementsAre(HOGWords, HOGSilhouettes, HOGRecipes));
    EXPECT_TRUE(game.findScenario("words")->complete);
}

TEST_F(HOGModel, whoLeavesInTheMiddleComesBackToTheSameTask)
{
    const char* const descriptor = "<Scenario id='s' mode='1' objects='3' repeat='5'/>";
    HOGGame& game = make(descriptor);
    game.task.activate();
    const auto asked = namesOf(game.task.getActiveItems());
    // Of the three calls only the first may count: the second marks the same item again, and the
    // third marks a thing that was not asked for. That makes one found of three.
    game.task.markFound(*game.task.getActiveItems()[1]);
    game.task.markFound(*game.task.getActiveItems()[1]);
    game.task.markFound(*game.task.getDecorations()[0]);
    game.save();

    games().reload();
    // The reload has put a new game in place of the old one, so the task is fetched anew and
    // "game" must not be used any more.
    const HOGTask& task = games().getGame("hog_game_0")->task;
    EXPECT_THAT(namesOf(task.getActiveItems()), asked);
    EXPECT_EQ(task.getFound(), 1);
    EXPECT_EQ(task.getToFind(), 3);
    EXPECT_TRUE(task.getActiveItems()[1]->isFound());
    EXPECT_FALSE(task.getActiveItems()[0]->isFound());
}

TEST_F(HOGModel, aSaveThatNoLongerFitsGivesWayToAnotherTask)
{
    // Item "gone" does not exist in the game, and the progress of 9 and -4 fits no task with one
    // remaining item.
    const std::string task =
        "<Game><Task scenario='s' count='1' active='1' mode='1'><Active><Item>a</Item><Item>gone</Item>"
        "</Active><Progress first='9' second='-4'/></Task></Game>";
    // Works on a copy, so each case differs from the valid save in one place only.
    const auto replaced = [&](const std::string& from, const std::string& to)
    { return std::string(task).replace(task.find(from), from.size(), to); };
    // A task does not go on when its scenario is unknown, when its mode 3 is not the mode 1 of the
    // scenario, when it is marked as inactive, or when the save has none.
    const struct
    {
        std::string save;
        bool goesOn;
    } cases[] = {
        {task, true},
        {replaced("'s'", "'of an older version'"), false},
        {replaced("mode='1'", "mode='3'"), false},
        {replaced("active='1'", "active='0'"), false},
        {"<Game/>", false},
    };
    for (const auto& [save, goesOn] : cases)
    {
        // Has to be there before make(), whose reload reads it.
        device.files[getSavePath("hog_game_0_save.xml")] = save;
        HOGTask& read = make("<Scenario id='s' mode='1' objects='2'/>").task;
        EXPECT_EQ(read.isActive(), goesOn) << save;
        EXPECT_LE(read.getFound(), read.getToFind()) << save;
        read.activate();
        // activate() leaves a restored task as it is, with "a" as its one item; otherwise it draws
        // a new one with the two items of the scenario.
        EXPECT_EQ(read.getActiveItems().size(), goesOn ? 1 : 2) << save;
    }
}

TEST_F(HOGModel, whatANewerVersionHasSavedStays)
{
    // Neither the item "egg" nor the scenario "eggs" is in the descriptor, so both have to pass
    // through the lists of unknown parts.
    const std::string path = getSavePath("hog_game_0_save.xml"), item = R"(<Item id="egg"><State>2</State></Item>)",
                      scenario = R"(<Scenario id="eggs"><Complet>1</Complet></Scenario>)";
    device.files[path] = "<Game><Items>" + item + "</Items>" + scenario + "</Game>";
    make("<Scenario id='s' mode='1' objects='2'/>").save();
    // save() only queues the file; finish() makes sure that it is written before the test looks at
    // it.
    SaveQueue::instance().finish();
    std::string text = device.files[path];
    // The saved text is indented, so line breaks and tabs go before it is compared with the
    // one-line parts.
    std::erase_if(text, [](char c) { return c == '\n' || c == '\t'; });
    EXPECT_THAT(text, testing::HasSubstr(item));
    EXPECT_THAT(text, testing::HasSubstr(scenario));
}

TEST_F(HOGModel, filesOfAGameStayInTheirFolders)
{
    const HOGGame& game = make("<SaveFile>../../elsewhere.xml</SaveFile>");
    EXPECT_EQ(game.getSavePath(), getSavePath("hog_game_0_save.xml"));
    addGame("forest", "<SaveFile>trees.xml</SaveFile>");
    addGame("a game", "");
    device.files["outside.xml"] = "<Game id='outside'/>";
    // Replaces the list of games, so that hog_game_0 is gone and a file outside the data folder is
    // named.
    device.files[getDataPath("data/hog/hog.xml")] =
        "<Games><Game>data/hog/forest.xml</Game><Game>../outside.xml</Game><Game>data/hog/a game.xml</Game></Games>";
    games().reload();
    EXPECT_EQ(games().getGame("forest")->getSavePath(), getSavePath("trees.xml"));
    EXPECT_EQ(games().getGame("outside"), nullptr);
    EXPECT_EQ(games().getGame("a game"), nullptr);
    // These are "forest" and "a game", which is loaded under a numbered id because a space is not
    // allowed in one.
    EXPECT_EQ(games().getGames().size(), 2);
}

TEST_F(HOGModel, itsDataNamesNoFileOutside)
{
    // "hog/../../secret.png" enters one folder and climbs two, so it is dropped. "hog/../view.png"
    // ends up inside and is kept as written, not shortened.
    for (const auto& [written, kept] : {std::pair<std::string, std::string>{"../../secret.png", ""},
                                        {"hog/../../secret.png", ""},
                                        {"hog/../view.png", "hog/../view.png"},
                                        {"/message_box/won.xml", "/message_box/won.xml"}})
    {
        HOGGame& game =
            make("<MBoxNotice><File>" + written + "</File></MBoxNotice><MBoxComplete><File>" + written +
                 "</File></MBoxComplete><Properties><Property key='info_bkg'>" + written + "</Property></Properties>");
        EXPECT_EQ(game.noticeBox.file, kept);
        EXPECT_EQ(game.completeBox.file, kept);
        EXPECT_EQ(game.get("info_bkg"), kept);

        TiXmlDocument document;
        document.Parse(("<Object><Fly file='" + written + "'/><Contours file='" + written + "'/></Object>").c_str());
        HOGItemObject object;
        object.load(document.RootElement());
        EXPECT_EQ(object.flyFile, kept);
        EXPECT_EQ(object.contoursFile, kept);
    }
}

TEST_F(HOGModel, gamesOpenWithTheElementsTheyAskForAndSayItOneAfterAnother)
{
    // The mixed separators and the empty parts at the end must still give just two names, House
    // and Rainbow.
    const std::string locked = "<Unlocked>0</Unlocked><UnlockedElements>House, Rainbow;;</UnlockedElements>";
    addGame("hog_game_0", "<Scenario id='s' objects='1' mode='1'/>");
    addGame("hog_game_1", locked + "<MBoxNotice><Msg>ONE</Msg></MBoxNotice>");
    addGame("hog_game_2", locked + "<MBoxNotice><Msg>TWO</Msg></MBoxNotice>");
    find({"House"});
    games().reload();
    EXPECT_FALSE(games().getGame("hog_game_1")->isUnlocked());

    find({"House", "Rainbow"});
    games().checkUnlocks();
    EXPECT_TRUE(games().getGame("hog_game_1")->isNewGame());
    // It was open from the start, so checkUnlock() returns early and never marks it as new.
    EXPECT_FALSE(games().getGame("hog_game_0")->isNewGame());
    EXPECT_TRUE(games().isUnlockPending("hog_game_2"));
    // The check only queues the notices; the event shows the first of them.
    EXPECT_THAT(messages, IsEmpty());
    sendEvent("e_layout_groups_will_appear");
    EXPECT_THAT(messages, ElementsAre("ONE"));

    // Nobody has pressed a button of this box, so closing it leads to the next notice and not into
    // the game.
    JMessageBox box;
    games().dialogClosed(&box, 0);
    EXPECT_THAT(messages, ElementsAre("ONE", "TWO"));
    sendEvent("e_layout_groups_will_appear");
    // The queue is empty by now, so entering again brings no third message.
    EXPECT_EQ(messages.size(), 2);

    playHOGGame("hog_game_2");
    EXPECT_EQ(games().currentGameId, "hog_game_2");
    EXPECT_THAT(commands, ElementsAre(std::pair("layout", std::vector<std::string>{"HOG", "crossfade"})));

    games().reload();    // they stay open, and are no news
    EXPECT_TRUE(games().getGame("hog_game_1")->isUnlocked());
    EXPECT_FALSE(games().isUnlockPending("hog_game_1"));
    // The reload goes back to the smallest id, although hog_game_2 was played last.
    EXPECT_EQ(games().currentGameId, "hog_game_0");
}

TEST_F(HOGModel, aLockedGameIsOfferedInsteadOfPlayed)
{
    std::string offered;
    // The text is copied out within the call, because the document is a local variable of
    // playHOGGame().
    Ear ear({"e_buy_hog_game"},
            [&](const Event& event) { offered = event.data.as<JsonDocument>()->child("game").asString(); });
    addGame("hog_game_0", "");
    addGame("hog_game_1", "<Unlocked>0</Unlocked><UnlockedElements>House</UnlockedElements>");
    games().reload();

    // An unknown id does nothing at all, while the locked game is offered; neither changes the
    // current game or the layout.
    playHOGGame("nowhere");
    playHOGGame("hog_game_1");
    EXPECT_EQ(offered, "hog_game_1");
    EXPECT_EQ(games().currentGameId, "hog_game_0");
    EXPECT_THAT(commands, IsEmpty());
}
