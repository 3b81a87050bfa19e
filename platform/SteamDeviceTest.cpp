/*
 * Runs the device against real files, processes and limits and checks what is left on disk. The
 * first test pins the bytes of a framed save; most of the others damage, interrupt or misdirect
 * saves through the fixture and then read them back. Two tests fork a child that shares the save
 * folder and talks to the test through a pipe, so the order of closing, killing and waiting
 * matters there.
 */
#include "platform/SteamDevice.h"
#include "framework/ScalingImage.h"
#include "framework/TestPicture.h"
#include "platform/CommonDownloadManager.h"
#include "platform/SaveClaim.h"
#include "platform/SaveFile.h"
#include "platform/SteamDeviceFixture.h"

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
// Takes two digits for each byte, so "41" becomes the single character "A". The number of digits
// has to be even.
std::string fromHex(const std::string& digits)
{
    std::string bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2)
        bytes += static_cast<char>(std::stoi(digits.substr(i, 2), nullptr, 16));
    return bytes;
}
}

TEST(SaveFile, hasItsKnownForm)
{
    AesKey key, otherKey{};
    ASSERT_TRUE(aesKeyFromHex("009e604a6e419cd6a010ed980eea3d8a", key));
    const std::string text = "Fire + Earth = Lava";
    // The first three rows are 12 bytes and the vector is 16, so the cipher text begins at byte
    // 28. The 19 characters of the text need two blocks of 16, which makes the last row 32 bytes
    // long.
    const std::string framed = fromHex("41455300"
                                       "10270000"
                                       "1c000000"
                                       "00000000000000000000000000000000"
                                       "8ba078fb2bc1717f397bbc79e7aaa53b5dddc1e94d7f115aaae470c517d07a5f");
    EXPECT_EQ(frameSaveText(text, key), framed);
    EXPECT_EQ(frameSaveText("", key), "");

    std::string read;
    const AesKey vector = {1, 2, 3};    // as other versions have written it
    // Keeps the first 12 bytes and puts another vector behind them. It can be read only if the
    // vector is taken from the file and not assumed.
    const std::string other = framed.substr(0, 12) + std::string(vector.begin(), vector.end());
    for (const std::string& bytes : {framed, other + aesEncrypt(text, key, vector)})
    {
        EXPECT_TRUE(unframeSaveText(bytes, key, read));
        EXPECT_EQ(read, text);
    }
    EXPECT_FALSE(unframeSaveText(framed, otherKey, read));
    // Text without the header of a framed save passes through unchanged.
    EXPECT_TRUE(unframeSaveText("mana 5\n", key, read));
    EXPECT_EQ(read, "mana 5\n");
}

TEST_F(SteamDeviceTest, downloadsFillNoDisk)
{
    const std::string picture = application.getSavePath("picture.png"), film = application.getSavePath("promo/film");
    EXPECT_TRUE(keepDownload(picture, "first"));
    fs::create_directories(fs::path(film).parent_path());
    std::ofstream(film).flush();
    // 100 << 20 is 104,857,600 bytes. The file has that size without filling the disk, which shows
    // that sizes are added up and not the blocks in use.
    fs::resize_file(film, 100 << 20);    // of holes
    EXPECT_FALSE(keepDownload(picture, "second"));
    // Saves aren't held to the limit for downloads, so the player can go on while there is no room
    // for pictures.
    EXPECT_TRUE(device->writeSaveFile(save, "mana 5"));
    fs::remove(film);
    EXPECT_TRUE(keepDownload(picture, "third"));
}

TEST_F(SteamDeviceTest, aDamagedSaveIsSetAsideAndTheOneBeforeItUsed)
{
    device->writeSaveFile(save, "a save that is long enough for several blocks");
    std::string whole;
    ASSERT_TRUE(readWholeFile(save, whole));

    std::vector<std::string> damages = {std::string(whole.size(), '\0'), whole + "?", "AES" + std::string(100, 'x')};
    // The 45 characters fill three blocks of 16, so the whole file has 28 + 48 = 76 bytes. The
    // cuts fall behind the first mark (4), around the end of the header (27, 28, 29), between two
    // blocks (60 = 28 + 32) and one byte before the end (75).
    for (const std::size_t length : {0, 4, 27, 28, 29, 60, 75})
        damages.push_back(whole.substr(0, length));

    for (const std::string& damage : damages)
    {
        // Two writes in each round, so that "older" is the previous copy again after the repair of
        // the round before.
        device->writeSaveFile(save, "older");
        device->writeSaveFile(save, "newer");
        // Writes past the device, which would frame the bytes and keep a previous copy.
        std::ofstream(save, std::ios::binary) << damage;

        EXPECT_EQ(read(), "older") << damage.size() << " bytes";
        // The second read shows that the repair is on disk and wasn't just returned once.
        EXPECT_EQ(read(), "older");
        std::string kept;
        EXPECT_TRUE(readWholeFile(save + ".damaged", kept));
        EXPECT_EQ(kept, damage);
    }
}

TEST_F(SteamDeviceTest, aMissingSaveIsANewGame)
{
    EXPECT_EQ(read(), "no save");

    // Damaged without a previous copy: the file is set aside and the player starts anew.
    std::ofstream(save) << "AES" << std::string(100, 'x');
    EXPECT_EQ(read(), "no save");
    EXPECT_FALSE(device->fileExists(save));
    EXPECT_TRUE(device->fileExists(save + ".damaged"));

    device->writeSaveFile(save, "<Save/>");
    // Deciphers without trouble, so only the reader of the XML can notice that it is broken and
    // ask for recoverSave.
    device->writeSaveFile(save, "<Save>");
    std::string text;
    EXPECT_EQ(device->recoverSave(save, text), SaveState::Repaired);    // its reader found no end of the element
    EXPECT_EQ(text, "<Save/>");
    EXPECT_EQ(read(), "<Save/>");

    device->writeSaveFile(save, "");
    EXPECT_EQ(read(), "");
    for (const char* text : {"older", "newer"})
        device->writeSaveFile(save, text);
    device->saves->deleteFile(save);
    // The deletion is only queued. Making the device anew finishes the queue first, so the new one
    // sees its result.
    EXPECT_EQ(readAnew(), "no save") << "also not the one before it";
}

TEST_F(SteamDeviceTest, aFullDiskLeavesTheFormerSaveAndNoHalfOne)
{
    device->writeSaveFile(save, "older");
    rlimit room;
    getrlimit(RLIMIT_FSIZE, &room);
    // Only the soft limit is lowered. The hard one stays, so the test may raise it again without
    // being root.
    const rlimit littleRoom = {1000, room.rlim_max};
    // By default this signal ends the process, and the test with it.
    std::signal(SIGXFSZ, SIG_IGN);    // the write fails instead
    setrlimit(RLIMIT_FSIZE, &littleRoom);
    const bool isWritten = device->writeSaveFile(save, std::string(5000, 'x'));
    // Put back before anything is checked, so the limit holds for the one write alone.
    setrlimit(RLIMIT_FSIZE, &room);

    EXPECT_FALSE(isWritten);
    EXPECT_EQ(read(), "older");
    EXPECT_FALSE(device->fileExists(save + ".tmp"));
}

TEST_F(SteamDeviceTest, aFolderThatCouldNotBeMadeIsMadeForItsFirstSave)
{
    save = application.getSavePath("Ada/game.xml");
    EXPECT_TRUE(device->writeSaveFile(save, "new"));
    EXPECT_EQ(read(), "new");
}

TEST_F(SteamDeviceTest, twoGamesNeverShareTheirSaves)
{
    EXPECT_TRUE(device->claimSaves());
    EXPECT_FALSE(SteamDevice(folder + "/data").claimSaves());

    // The claim has to outlast its deleted lock file, and the next write makes that file again.
    fs::remove_all(folder + "/Quorv");
    EXPECT_FALSE(SteamDevice(folder + "/data").claimSaves()) << "the first will write its saves anew";
    device->writeSaveFile(save, "new");
    EXPECT_TRUE(fs::exists(device->getSaveRoot() + "/.lock")) << "for other machines that share the disk";

    device.reset();
    EXPECT_TRUE(SteamDevice(folder + "/data").claimSaves());
}

TEST_F(SteamDeviceTest, onlyTheirOwnGameKeepsThePlayerAway)
{
    const uid_t player = geteuid(), stranger = 65534;    // only root can become another one
    // As root the second round uses the stranger, whose claim must not stop the player. For
    // anybody else both rounds use the player, since setuid to another user would fail.
    for (const uid_t user : {player, player == 0 ? stranger : player})
    {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t other = fork();
        if (other == 0)
        {
            SaveClaim claim;
            const bool hasBegun = setuid(user) == 0 && claim.take(device->getSaveRoot());
            // The child reports failure too, so the test isn't left waiting. pause() then keeps
            // the claim until the child is killed.
            if (write(ends[1], &hasBegun, sizeof hasBegun) > 0)
                pause();
            // Leaves without running destructors, which would clean up the folder the parent still
            // uses.
            _exit(1);
        }
        // With this end open in the parent, a read would wait for ever if the child died before
        // writing.
        close(ends[1]);
        bool hasBegun = false;
        EXPECT_EQ(::read(ends[0], &hasBegun, sizeof hasBegun), ssize_t(sizeof hasBegun));
        EXPECT_TRUE(hasBegun);
        EXPECT_EQ(device->claimSaves(), user != player);
        kill(other, SIGKILL);
        // Waits until the child is really gone, so its claim can't reach into the next round.
        waitpid(other, nullptr, 0);
        close(ends[0]);
    }
}

// Saves without a pause, and says which number is on disk after each. Ends only when it is killed.
[[noreturn]] static void saveForEver(SteamDevice& device, const std::string& path, int first, int report)
{
    for (int number = first;; ++number)
    {
        // The number stands at both ends of 200,000 characters, so a save cut short or mixed from
        // two is noticed.
        device.writeSaveFile(path, std::to_string(number) + std::string(200'000, 'x') + std::to_string(number));
        if (write(report, &number, sizeof number) < 0)
            _exit(1);
    }
}

TEST_F(SteamDeviceTest, killedAtAnyMomentTheLastCompleteSaveIsThere)
{
    int number = 0;
    for (int round = 0; round < 60; ++round)
    {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0)
            saveForEver(*device, save, number + 1, ends[1]);
        close(ends[1]);

        int saved = 0;
        // Waits for the first complete save, so there is something to lose before the child is
        // killed.
        ASSERT_EQ(::read(ends[0], &saved, sizeof saved), ssize_t(sizeof saved));
        // The pause grows by 137 microseconds a round, up to 7946 in round 58, and starts over at
        // 83 in round 59.
        usleep(static_cast<useconds_t>(round * 137 % 8000));    // somewhere in one of the next saves
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // Empties the pipe so that saved ends as the last number reported. It comes to an end
        // because the child is dead and the parent has closed its own writing end.
        while (::read(ends[0], &saved, sizeof saved) > 0)
            ;
        close(ends[0]);

        const std::string text = read();
        number = std::atoi(text.c_str());
        // The child may die after the file was replaced but before it reported that. With 7 as the
        // last report, both 7 and 8 are right, but 6 would be a lost save.
        EXPECT_TRUE(number == saved || number == saved + 1) << number << " after " << saved;
        EXPECT_EQ(text, std::to_string(number) + std::string(200'000, 'x') + std::to_string(number));
        EXPECT_FALSE(device->fileExists(save + ".damaged"));
    }
}

TEST_F(SteamDeviceTest, picturesAreThoseOfTheGameAndDownloadedOnes)
{
    const std::string picture = makePicture(1, 1, {0xFFFFFFFF});
    for (const std::string& place : {folder + "/data/banner.png", application.getSavePath("banner.png")})
    {
        std::ofstream(place) << picture;
        ScalingImage image;
        EXPECT_TRUE(device->loadImage(place, false, image)) << place;
    }
    std::ofstream(folder + "/holiday.png") << picture;
    ScalingImage image;
    // The path begins with the data folder but leaves it again, so it is neither a picture of the
    // game nor a download.
    EXPECT_FALSE(device->loadImage(folder + "/data/../holiday.png", false, image));
}

TEST_F(SteamDeviceTest, nothingOutsideTheSaveFolderIsWrittenOrRemoved)
{
    const std::string outside = folder + "/diary.txt";
    std::ofstream(outside) << "dear diary";

    const std::string climbing = application.getSavePath("promo/../../../diary.txt");
    // "promo" and the first ".." cancel out, and the other two climb from the save root through
    // Quorv to the test folder. Without this check a wrong count of steps would let the refusals
    // below pass for nothing.
    ASSERT_TRUE(fs::equivalent(fs::path(climbing).lexically_normal(), outside));
    EXPECT_FALSE(device->writeSaveFile(climbing, "gone"));
    EXPECT_FALSE(device->createDirectory(folder + "/elsewhere"));
    device->deleteFile(climbing);
    device->removeDirectory(folder);
    device->removeDirectory(application.getSavePath(""));    // a player without a name
    EXPECT_TRUE(fs::exists(outside));
    EXPECT_TRUE(fs::exists(device->getSaveRoot()));

    EXPECT_TRUE(device->createDirectory(application.getSavePath("Ann/promo/")));
    EXPECT_TRUE(device->writeSaveFile(application.getSavePath("Ann/config.txt"), "mana 5"));
    std::vector<FileEntry> entries;
    EXPECT_TRUE(device->listFiles(application.getSavePath("Ann/"), entries));
    ASSERT_EQ(entries.size(), 2u);
    // Entries come sorted, so "config.txt" stands before "promo" whatever order the disk gives.
    EXPECT_EQ(entries[0].name, "config.txt");
    EXPECT_TRUE(entries[1].isFolder);
    device->removeDirectory(application.getSavePath("Ann"));
    EXPECT_FALSE(device->listFiles(application.getSavePath("Ann/"), entries));
}

TEST_F(SteamDeviceTest, theShippedSettingsChooseTheGameTypeAndTheKeyOfTheSaves)
{
    EXPECT_EQ(device->getGameType(), PaidGame);
    // This call also stores the type, which is why the same number is expected after the settings
    // have changed.
    EXPECT_EQ(device->getInitialGameType(), 4);
    device->writeSaveFile(save, "secret");

    std::ofstream(folder + "/data/data/config.txt") << "game_type f2p\nsave_key 009e604a6e419cd6a010ed980eea3d8a\n";
    // Reads only the type anew. The key is taken in the constructor, so this device keeps its
    // former one and a second device is needed to try the new one.
    device->applyGameType();
    EXPECT_EQ(device->query("getGameTypeName"), "F2P");
    EXPECT_EQ(device->getInitialGameType(), 4);

    SteamDevice other(folder + "/data");
    std::string text;
    EXPECT_FALSE(other.readSaveFile(save, text));
    other.writeSaveFile(save, "other");
    std::string bytes;
    AesKey key;
    aesKeyFromHex("009e604a6e419cd6a010ed980eea3d8a", key);
    EXPECT_TRUE(readWholeFile(save, bytes) && unframeSaveText(bytes, key, text));
    EXPECT_EQ(text, "other");
}

TEST_F(SteamDeviceTest, filesThatComeWithTheGameMayBeEnciphered)
{
    device->writeSaveFile(save, "<Presents/>");
    // Shipped files and saves share one form and one key, so a written save can stand in for an
    // enciphered file of the game.
    fs::copy_file(save, folder + "/data/data/present.xml");
    std::string text;
    EXPECT_TRUE(device->readFile("data/present.xml", text));
    EXPECT_EQ(text, "<Presents/>");
}

TEST_F(SteamDeviceTest, findsLinksByTheirPath)
{
    std::ofstream(folder + "/data/data/links.plist") << R"(<?xml version="1.0"?><plist><dict>
        <!-- shops --> <key>a</key><dict><key>b</key><string>http://b</string><key>b</key><string>second</string></dict>
        <key>n</key><integer>3</integer> <key>x</key><dict><key>y</key><dict><key>x</key><string>deep</string></dict></dict>
        <key>last</key></dict></plist>)";

    application.dataFolder = folder + "/data";
    // The first of two equal keys wins and a dot at the end is ignored. A path that stops at a
    // dict, meets a value that isn't a string, has an empty name in the middle or goes on below a
    // string gives "".
    const std::pair<std::string, std::string> cases[] = {
        {"a.b", "http://b"}, {"a.b.", "http://b"}, {"a", ""}, {"x.y.x", "deep"},
        {"n", ""},           {"last", ""},         {"", ""},  {"a..b", ""},
        {"a.b.c", ""},       {"missing.b", ""},
    };
    for (const auto& [path, text] : cases)
        EXPECT_EQ(device->loadLinks(path), text) << path;
}
