/*
 * Runs the whole conversion against a fake device whose files are a map in memory. The fixture
 * writes a small product of eight packages; a test puts old settings and save files on the device,
 * starts the game through startWith() and compares the state of all packages as one line of text
 * from describeGames(). Since every game has the same four elements, the numbers in that line tell
 * which steps a game went through.
 */
#include "game/GameFixture.h"
#include "game/conversion/SaveConverter.h"
#include "game/conversion/SaveConverterCommon.h"
#include "game/profiles/ProfileList.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Key;

namespace
{
// The same fake device under the game ID of the other product. The tests count on a new one taking
// the place of the current device for as long as it lives.
struct Quorvmire : FakeDevice
{
    std::string getGameID() const override { return "Quorvmire"; }
};

// Has the three keys by which the Quorvane settings are known and no "version". The player is in
// the second main game and has reached the third.
const std::string oldSettings = "max_episode 3\nepisode 2\nhas_save_princess 1\npassed_save_princess 0\n";
}

// Four main games with a quest between them, another quest and the two mini-games.
struct SaveConversionTest : testing::Test, GameFixture
{
    SaveConversionTest()
    {
        config.needsSaveConversion = needsSaveConversion;
        write("quorvane.xml",
              R"(<Game><Package name="m1" file="m1.xml" next="between" unlocked="1"/>
                 <Package name="between" file="between.xml" next="m2"/><Package name="m2" file="m2.xml" next="m3"/>
                 <Package name="m3" file="m3.xml" next="m4"/><Package name="m4" file="m4.xml"/>
                 <Package name="quest_1" file="quest_1.xml"/><Package name="dozovove" file="dozovove.xml"/>
                 <Package name="rozevorez" file="rozevorez.xml"/></Game>)");
        for (const std::string package : {"m1", "m2", "m3", "m4"})
            writeGame(package, "main");
        for (const std::string package : {"between", "quest_1"})
            writeGame(package, "quest");
        for (const std::string package : {"dozovove", "rozevorez"})
            writeGame(package, package);
    }

    // Fire is there from the start and Water comes with the introduction. A count of 1 therefore
    // means an untouched game, 2 one whose introduction was skipped, and 4 one with everything
    // opened. The show_layout action is there to be noticed if it still runs.
    void writeGame(const std::string& package, const std::string& type)
    {
        writeEpisode(package, "<GameType>" + type + R"(</GameType><Start><Element>Fire</Element></Start>
                        <Actions><Condition id="a" class="initial"><Action id="1" cmd="show_teaser" param="x"/>
                        <Action id="2" cmd="open_element" param="Water"/><Action id="3" cmd="show_layout" param="y"/>
                        </Condition></Actions>)",
                     R"(<Element group="A">Fire</Element><Element group="A">Water</Element>
                        <Element group="A">Steam</Element><Element group="A">Cloud</Element>)",
                     "Fire, Water, Steam\nSteam, Steam, Cloud");
    }

    // The leading colons call the free function; without them the method would call itself without
    // end.
    void runSaveConversion(bool afterDownload) override { ::runSaveConversion(afterDownload); }

    // The file has to be in place before the settings are reloaded, and the game started before
    // the conversion, which works on its packages. Finishing the queue at the end lets a test look
    // at the written files.
    void startWith(const std::string& settings)
    {
        Device::instance()->writeSaveFile("save/config.txt", settings);
        config.reload();
        start();
        ::runSaveConversion(false);
        SaveQueue::instance().finish();
    }

    std::string savedSettings()
    {
        SaveQueue::instance().finish();
        return device.files[getSavePath("config.txt")];
    }

    // The number of opened elements; "+": complete, "-": locked
    std::string describeGames()
    {
        // Packages come in the order of their names, not in that of quorvane.xml, and each entry
        // ends with a space, the last one too.
        std::string text;
        for (const std::string& package : flow->packageList.getPackageNames())
        {
            const Game& game = *flow->getGame(package);
            const std::string mark = game.completed ? "+" : game.isPlayable() ? "" : "-";
            text += package + ":" + std::to_string(game.getOpenedElements().size()) + mark + " ";
        }
        return text;
    }
};

TEST_F(SaveConversionTest, onlySettingsOfTheOlderVersionAreConverted)
{
    // The third row has only "max_episode", which is enough for Quorvmire but not for Quorvane. In
    // the second row "version" rules out both, although all the old keys are there.
    const struct
    {
        std::string settings;
        bool isOld, isOldThere;
    } cases[] = {
        {oldSettings, true, true},
        {oldSettings + "version 2.0\n", false, false},
        {"max_episode 3\nepisode 2\n", false, true},
        {"options_sound 1\n", false, false},
        {"", false, false},
    };
    for (const auto& [settings, isOld, isOldThere] : cases)
    {
        EXPECT_EQ(needsSaveConversion(Config(settings)), isOld) << settings;
        // Made after the first check, so that only the second one sees the other game ID, and gone
        // again before the next row.
        const Quorvmire other;
        EXPECT_EQ(needsSaveConversion(Config(settings)), isOldThere) << settings;
    }
}

TEST_F(SaveConversionTest, thePlayerGoesOnWhereTheOldVersionEnded)
{
    // Mixes both kinds of line ends, spaces around a name and an element the game does not have.
    // Only Steam adds to Fire and Water, which gives m2 its 3.
    device.files["save/found_elements_save.txt"] = "Fire\r\n Steam \r\nAir\r\n";
    device.files["save/found_elements_save_q1.txt"] = "Water\nSteam\nCloud\n";
    device.files["save/falling_save.txt"] = "curLevel = 4;\r\nscores = 70;";
    startWith(oldSettings + "sound 0\nextra_hints 7\nhas_games 1\nhas_fan_pass 1\n");

    // m1 lies before the current game and is complete, m3 is opened with its introduction skipped,
    // m4 lies beyond the highest. The list of quest_1 names all that was missing there. dozovove
    // stays locked because there is no match_save.txt.
    EXPECT_EQ(describeGames(), "between:1- dozovove:1- m1:4+ m2:3 m3:2 m4:1- quest_1:4+ rozevorez:1 ");
    EXPECT_FALSE(config.getBool("options_sound"));
    // Half of 7 extra hints, rounded down to 3, comes on top of 5. The mana holds 500 for the fan
    // pass.
    EXPECT_EQ(good("hint1").getAmount(), 8u);
    EXPECT_EQ(good("mana").getAmount(), 1500u);
    // The new keys stand beside the old ones, which are kept.
    EXPECT_EQ(flow->getGame("rozevorez")->get("userData"), "curLevel = 4;level = 4;score = 70;scores = 70;");
    flow->setCurrentGame("m2");
    flow->script.run();
    EXPECT_FALSE(flow->script.isLayoutRequested()) << "the introduction is not shown again";

    // A second start from the saved settings must change nothing; another conversion would add the
    // fan mana again and give 2000.
    const std::string games = describeGames();
    startWith(device.files["save/config.txt"]);
    EXPECT_EQ(good("mana").getAmount(), 1500u);
    EXPECT_EQ(describeGames(), games);
}

TEST_F(SaveConversionTest, whoHasNotPlayedSinceIsTakenOverWhenTheyReturn)
{
    ProfileList players;
    players.load();
    players.add("Ann");
    start();
    // Written after the start and only for Ann, so the conversion has to come from the change of
    // player. No element list is there, so m2 has just the 2 elements of a skipped introduction.
    device.files["save/Ann/config.txt"] = oldSettings + "sound 0\n";
    players.setActive("Ann");
    EXPECT_EQ(describeGames(), "between:1- dozovove:1- m1:4+ m2:2 m3:2 m4:1- quest_1:1- rozevorez:1- ");
    EXPECT_FALSE(config.getBool("options_sound"));
    EXPECT_FALSE(needsSaveConversion(Config(savedSettings())));
}

TEST_F(SaveConversionTest, extraHintsAreSharedOut)
{
    // No extra hints add nothing to the 5. Otherwise half is added but at least 1: 1 / 2 is 0 and
    // becomes 1, 7 / 2 is 3, and -5 / 2 is -2 and becomes 1 as well. hint2 starts two lower.
    const std::pair<std::string, uint32_t> cases[] = {{"0", 5}, {"1", 6}, {"7", 8}, {"-5", 6}};
    for (const auto& [extra, hints] : cases)
    {
        device.files.erase("save/config.txt");
        startWith(oldSettings + "extra_hints " + extra);
        EXPECT_EQ(good("hint1").getAmount(), hints) << extra;
        EXPECT_EQ(good("hint2").getAmount(), hints - 2) << extra;
    }
}

TEST_F(SaveConversionTest, theOtherGameOfTheSeriesIsTakenOverToo)
{
    Quorvmire other;
    // The new device has files of its own, so it is given those the fixture wrote.
    other.files = device.files;
    // Episode 9 is beyond the highest, so no game is the current one: m1 and m2 are completed and
    // the last game of the chain, m4, is named instead. The 33 of the old money and 500 for the
    // fan pass make 533.
    startWith("max_episode 2\nepisode 9\nmoney 33\nluck 5\nsession_count 4\nhas_fan_pass 1\n");
    EXPECT_EQ(good("mana").getAmount(), 533u);
    EXPECT_EQ(config.getInt("initgame_params_luck_buy"), 5u);
    EXPECT_EQ(config.getInt("social_net_session_number"), 4u);
    EXPECT_EQ(flow->getGame("m1")->get("initgame_params_episode_name"), "m4");
    EXPECT_TRUE(flow->getGame("m1")->completed);
    // The flow belongs to the fixture and would outlive the local device, so the queue is emptied
    // and the flow ended while that device is still there.
    SaveQueue::instance().finish();
    flow.reset();
}

TEST_F(SaveConversionTest, savesOfOlderFormsInherit)
{
    write("quorvane.xml", R"(<Game><Package name="m1" file="m1.xml" unlocked="1"/>
        <Package name="m2" file="m2.xml" unlocked="1" inherit_progress="m1"/><Package name="m3" file="m3.xml"/>
        <Package name="m4" file="m4.xml"/></Game>)");
    // m1 is one step behind and m2, without a version, two. Only the first of these steps
    // inherits, so m2 gets Steam from m1 besides its own Cloud and the Fire of the start.
    device.files["save/m1_save.xml"] =
        R"(<Save save_version="1"><ElementList><Element name="Steam" group="A"/></ElementList></Save>)";
    device.files["save/m2_save.xml"] = R"(<Save><ElementList><Element name="Cloud" group="A"/></ElementList></Save>)";

    device.files["save/m3_save.xml"] = device.files["save/m1_save.xml"];

    startWith("");
    EXPECT_EQ(describeGames(), "m1:2 m2:3 m3:2 m4:1- ") << "what was played stays open";
    Game& game = *flow->getGame("m2");
    EXPECT_THAT(game.getOpenedElements(), ElementsAre(Key("Cloud"), Key("Fire"), Key("Steam")));
    // What was inherited counts as given from the beginning, what the player found does not.
    EXPECT_TRUE(game.getElement("Steam")->initial);
    EXPECT_FALSE(game.getElement("Cloud")->initial);
    for (const char* package : {"m1", "m2"})
    {
        // Drops the number held in memory, so that the one found now was really saved.
        flow->getGame(package)->saveVersion = -1;
        EXPECT_EQ(flow->getGame(package)->getSaveVersion(), 2) << package;
    }
}
