/*
 * Runs ProfileList on fake files, to show that players keep their saves through damaged lists,
 * full disks, broken-off moves and deleted neighbours. The fixture joins a device of its own with
 * the fake application's save folder and settings, and restart() plays the end of one game and the
 * start of the next on given files. Writes wait in the shared SaveQueue, so it has to finish
 * before a test looks at what the disk holds.
 */
#include "game/profiles/ProfileList.h"
#include "core/FakeApplication.h"
#include "core/SaveQueue.h"

#include <gmock/gmock.h>

using testing::UnorderedElementsAre;

std::string repeated(const std::string& text, int times)
{
    std::string all;
    for (int i = 0; i < times; ++i)
        all += text;
    return all;
}

struct ProfileListTest : testing::Test, FakeApplication
{
    // Keeps damaged files and the copies before them.
    struct CarefulDevice : FakeDevice
    {
        // Puts the bad text aside under a name that doesn't count as a save, and answers with the
        // copy before it if there is one.
        SaveState recoverSave(const std::string& path, std::string& text) override
        {
            files[path + ".damaged"] = files[path];
            files.erase(path);
            return readFile(path + ".previous", text) ? SaveState::Repaired : SaveState::Damaged;
        }
        bool moveDirectory(const std::string& path, const std::string& newPath) override
        {
            // While the disk is away nothing moves. The hook runs after moves as well as writes,
            // so that a test can catch the files right behind either.
            const bool isMoved = !isAway && FakeDevice::moveDirectory(path, newPath);
            if (afterWrite)
                afterWrite();
            return isMoved;
        }
        bool listFiles(const std::string& folder, std::vector<FileEntry>& entries) override
        {
            // Gives false and no entries, which goOnAs must not mistake for an empty folder.
            return !isAway && FakeDevice::listFiles(folder, entries);
        }
        bool isAway = false;    // as a disk in the network may be
    };
    CarefulDevice device;
    ProfileList list;

    std::string names() const
    {
        // The active player gets a star, as in "default Ada* ".
        std::string text;
        for (const auto& profile : list.getProfiles())
            text += profile->getName() + (profile.get() == list.getActive() ? "* " : " ");
        return text;
    }
    void restart(const FakeFiles& files, bool isDiskFull)
    {
        // Also drops writes that still wait, so it has to come before the new files are put in
        // place.
        SaveQueue::instance().deleteFolder("save");    // with the game that ended
        device.files = files;
        device.writesFail = isDiskFull;
        saveFolder = "save";
        list.load();
        // After the list, since loading it decides whose folder the settings come from.
        config.reload();
    }
    std::string savedList()
    {
        // save() merely queues the list, so without this the file could still be the old one.
        SaveQueue::instance().finish();
        return device.files["save/profile.json"];
    }
};

TEST_F(ProfileListTest, findsThePlayersWhateverHappenedToTheirList)
{
    const std::string good = R"({"active":"Bob","users":["default","Ada","Bob"]})";
    // An empty `text` or `previous` means that there is no such file. "save/Ada" is an empty
    // folder, while "save/Ada/games" gives Ada something that counts as a save. So in "lost" all
    // three folders become players, and Bob is active as the one who has played. The list that is
    // cut off ends within "default", and the longest has 100'001 names where 1000 are allowed;
    // both give way to the copy before them.
    const struct
    {
        const char* what;
        std::string text, previous;
        std::vector<std::string> folders;
        std::string names;
    } cases[] = {
        {"first start", "", "", {}, "default* "},
        {"sound", good, "", {}, "default Ada Bob* "},
        {"nobody was active", R"({"users":["Ada","default"]})", "", {}, "Ada default* "},
        {"somebody else was", R"({"active":"Eve","users":["Ada","Bob"]})", "", {}, "Ada* Bob "},
        {"names that are no folders",
         R"({"active":"../../home","users":["../../home","a/b","","Ada",".","ADA",
                                          "profile.json"]})",
         "",
         {},
         "Ada* "},
        {"cut off", good.substr(0, 30), good, {}, "default Ada Bob* "},
        {"no players", "{}", "", {"save/Ada", "save/default"}, "Ada default* "},
        {"lost", "", "", {"save/Ada", "save/Bob/games", "save/default"}, "Ada Bob* default "},
        {"from before they had a name",
         "{",
         R"({"active":"default","users":["default"]})",
         {"save/Ada/games", "save/default"},
         "default Ada* "},
        {"without one who has played", good, "", {"save/Eve/games", "save/Tim"}, "default Ada Bob* Eve "},
        {"longer than any",
         "{\"users\":[" + repeated("\"Ada\",", 100'000) + "\"Ada\"]}",
         good,
         {},
         "default Ada Bob* "},
    };

    for (const auto& [what, text, previous, folders, expected] : cases)
    {
        // Writes left from the case before must not reach this one.
        SaveQueue::instance().deleteFolder("save");
        device.files.clear();
        device.folders = {folders.begin(), folders.end()};
        saveFolder = "save";
        if (!text.empty())
            device.files["save/profile.json"] = text;
        if (!previous.empty())
            device.files["save/profile.json.previous"] = previous;

        list.load();
        EXPECT_EQ(names(), expected) << what;
        // Whoever is active, the save folder has to be theirs.
        EXPECT_EQ(saveFolder, list.getActive()->getFolder()) << what;
        SaveQueue::instance().finish();
    }
}

TEST_F(ProfileListTest, savesOfOlderVersionsBelongToTheFirstPlayer)
{
    device.files["save/config.txt"] = "max_episode 3\n";
    device.files["save/game.xml"] = "game";
    // The copies can't reach the disk, yet the settings are found, because the queue answers with
    // what it still has to write.
    device.writesFail = true;
    list.load();
    config.load();
    EXPECT_EQ(config.getInt("max_episode"), 3u);

    FakeFiles files = device.files;
    // The list was never written, so the next start copies again. It must leave this newer file
    // alone and add just the missing game.xml.
    files["save/default/config.txt"] = "max_episode 4\n";    // no more had found room
    restart(files, false);
    EXPECT_EQ(config.getInt("max_episode"), 4u);
    EXPECT_EQ(device.files["save/default/game.xml"], "game");
}

TEST_F(ProfileListTest, eachPlayerHasSettingsAndSavesOfTheirOwn)
{
    list.load();
    EXPECT_EQ(savedList(), R"({"active":"default","users":["default"]})");
    config.setString("tune", "old");

    EXPECT_TRUE(list.add("Bob"));
    EXPECT_FALSE(list.add("BOB"));    // their folders would be one on some machines
    EXPECT_FALSE(list.add("../Bob"));
    // Found in other capitals, but the folder keeps the spelling that add was given.
    list.setActive("bob");
    EXPECT_EQ(saveFolder, "save/Bob");
    EXPECT_EQ(config.getString("tune"), "");
    config.setString("tune", "new");

    list.setActive("default");
    // Nobody saved this by hand: setActive did so when the player changed to Bob.
    EXPECT_EQ(config.getString("tune"), "old");
    list.setActive("Bob");
    EXPECT_EQ(config.getString("tune"), "new");
}

TEST_F(ProfileListTest, savesCanComeAlongUnderAnotherName)
{
    list.load();
    applyPlayerSettings();
    config.setString("tune", "old");
    SaveQueue::instance().write(getSavePath("game.xml"), [] { return "game"; });
    list.add("Ada");
    list.goOnAs("Ada");
    // The first player stays in the list, though their saves now belong to Ada.
    EXPECT_EQ(savedList(), R"({"active":"Ada","users":["default","Ada"]})");
    EXPECT_EQ(config.getString("tune"), "old");
    EXPECT_EQ(device.files["save/Ada/game.xml"], "game");

    // The whole folder was moved, so this player starts afresh.
    list.setActive("default");
    EXPECT_EQ(config.getString("tune"), "");
    EXPECT_FALSE(device.fileExists("save/default/game.xml"));

    device.files["save/Eve/config.txt"] = "tune hers\n";    // from before the list was lost
    list.add("Eve");
    // Eve's folder has saves, so this is a plain change of player: hers are read, and Ada's stay
    // where they are.
    list.goOnAs("Eve");
    EXPECT_EQ(config.getString("tune"), "hers");
}

// The game may be killed at any moment, also while the disk is full, and start again with room or without.
TEST_F(ProfileListTest, whateverHappensWhileTheSavesComeAlongNobodyHasLostAny)
{
    const std::vector<std::string> games = {"a.xml", "b.xml", "c.xml"};
    // What the disk held at one point, and whether it was full then.
    struct Moment
    {
        FakeFiles files;
        bool isFull;
    };
    std::vector<Moment> moments;
    list.load();
    applyPlayerSettings();
    config.setString("tune", "old");
    for (const std::string& game : games)
        SaveQueue::instance().write(getSavePath(game), [] { return "found"; });
    config.save();
    savedList();
    // The first player with settings and three games, all on the disk: the state that both rounds
    // start from.
    const FakeFiles nameless = device.files;
    for (const bool isFull : {false, true})
    {
        restart(nameless, isFull);
        // The game may also be killed before the first write.
        moments.push_back({nameless, isFull});
        // Takes a copy of the files behind each step that the device reports.
        device.afterWrite = [&] { moments.push_back({device.files, isFull}); };
        config.setString("tune", "new");
        list.add("Ada");
        list.goOnAs("Ada");
        SaveQueue::instance().finish();
        // The hook must be off before the restarts below, which would add to the list while it is
        // being walked through.
        device.afterWrite = nullptr;
        EXPECT_EQ(names(), "default Ada* ");
        EXPECT_EQ(config.getString("tune"), "new") << "although the disk didn't take it";
    }

    // Two are the starting points, so at least four must have come from the hook. Otherwise the
    // loop below would prove little.
    ASSERT_GE(moments.size(), 6u);
    // A moment with a full disk is tried with room and without; one that had room runs the same
    // way twice.
    for (const Moment& moment : moments)
        for (const bool isStillFull : {false, moment.isFull})
        {
            const std::string what = std::to_string(&moment - &moments[0]) + (isStillFull ? " full" : "");
            restart(moment.files, isStillFull);
            // The first round looks at the saves as the start found them, and then gives the
            // player a name if they have none yet. The second looks again after that.
            for (const bool hasName : {false, true})
            {
                // Old or new, either will do, as the kill may have come before the new setting was
                // written.
                EXPECT_NE(config.getString("tune"), "") << what;
                for (const std::string& game : games)
                    EXPECT_EQ(device.files[getSavePath(game)], "found") << what << game;
                if (!hasName && list.getActive()->getName() == ProfileList::firstPlayer && list.add("Ada"))
                    list.goOnAs("Ada");
            }
            // Either the start found Ada's saves, or the name was given in the loop.
            EXPECT_EQ(list.getActive()->getName(), "Ada") << what;
        }
}

TEST_F(ProfileListTest, whereNothingCanMoveTheSavesStayWithWhoHasThem)
{
    list.load();
    config.setString("tune", "old");
    device.files["save/Eve/config.txt"] = "tune hers\n";
    // The folders can't be listed or moved now, but the files are still there.
    device.isAway = true;
    for (const char* name : {"Ada", "Eve"})
    {
        list.add(name);
        list.goOnAs(name);
        // The name that was just added is gone again, and the first player is still active.
        EXPECT_EQ(names(), "default* ");
    }
    EXPECT_TRUE(device.fileExists("save/Eve/config.txt")) << "although nobody could see it";
    EXPECT_EQ(config.getString("tune"), "old");

    device.isAway = false;
    // Works with the same name, because the failed attempt took it off the list.
    list.add("Ada");
    list.goOnAs("Ada");
    EXPECT_EQ(names(), "default Ada* ");
    EXPECT_EQ(config.getString("tune"), "old");
}

TEST_F(ProfileListTest, whoIsDeletedTakesAllSavesAlongButNobodyElses)
{
    list.load();
    for (const char* name : {"Ada", "Bob"})
    {
        list.add(name);
        list.setActive(name);
        // Goes to the folder of whoever was just made active, so each of the two has a file of
        // that name.
        SaveQueue::instance().write(getSavePath("game.xml"), [] { return "game"; });
    }

    // Ada isn't active, so the save folder must stay Bob's.
    list.remove("Ada");
    EXPECT_EQ(saveFolder, "save/Bob");
    EXPECT_EQ(savedList(), R"({"active":"Bob","users":["default","Bob"]})");
    EXPECT_FALSE(device.fileExists("save/Ada/game.xml"));
    EXPECT_TRUE(device.fileExists("save/Bob/game.xml"));

    list.remove("Bob");
    // No star: the active player is gone, and nobody takes over by themselves.
    EXPECT_EQ(names(), "default ");
    EXPECT_EQ(savedList(), R"({"users":["default"]})");
    // Set while nobody is active. The change to the first player then saves nothing beforehand, so
    // this must not turn up in any file.
    config.setString("tune", "left over");
    list.setActive("default");
    EXPECT_THAT(device.files, UnorderedElementsAre(testing::Key("save/profile.json")));
}
