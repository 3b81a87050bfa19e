// What the game does with the world outside, and without it. Each screen is left as a picture for somebody to look at.
#include "robot/RobotPlayer.h"
#include "robot/StandInServices.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>

namespace fs = std::filesystem;

namespace
{
class Online : public testing::Test
{
protected:
    void takePicture(const std::string& name)
    {
        player.getScreen();    // at rest
        EXPECT_TRUE(player.saveScreenshot(SCREENSHOTS "/online-" + name + ".png"));
    }
    void begin()
    {
        player.lookFor("middle");
        player.press("m");    // the robot's name
        player.click("middle");
        player.lookFor("cloud");    // the server has switched it on
    }
    void findLava()
    {
        player.click("play");
        player.click("left Flames");
        player.click("right Ground");
        player.drag("left Fire", "right Earth");
        player.lookForScreen("ReactionResult");
    }
    void goToMenu()
    {
        // How many screens lie above the menu depends on the caller, so Escape is pressed until
        // the menu is there.
        while (player.getScreen() != "MainMenu")
            player.press("Escape");
    }
    void leave()
    {
        goToMenu();
        player.press("Escape");
        player.click("left");    // "Yes"
        // The game has to end with code 0; otherwise its log is printed with the failure.
        ASSERT_EQ(player.waitForEnd(), 0) << player.getLog();
    }

    // Maps the path of each save to its bytes. They are read in binary mode, so that two maps can
    // be compared byte by byte.
    std::map<std::string, std::string> readSaves() const
    {
        std::map<std::string, std::string> saves;
        for (const auto& entry : fs::directory_iterator(player.getHome() + "/Quorv/Quorvane/m"))
        {
            if (!entry.path().string().ends_with("_save.xml"))
                continue;
            std::ifstream file(entry.path(), std::ios::binary);
            saves[entry.path()] = std::string(std::istreambuf_iterator<char>(file), {});
        }
        return saves;
    }

    // All that was reached, but not who the player is.
    void loseSaves() const
    {
        const fs::path folder = player.getHome() + "/Quorv/Quorvane/m";
        // The entries are collected first, because removing files while the folder is still being
        // walked could upset the iteration.
        const std::vector<fs::directory_entry> entries(fs::directory_iterator(folder), fs::directory_iterator{});
        for (const auto& entry : entries)
        {
            // Files with "config" in their names stay, so the game still knows the player at the
            // next start.
            if (entry.path().filename().string().find("config") == std::string::npos)
                fs::remove_all(entry.path());
        }
    }

    // Declared before the player, so the services are there before the game starts and go away
    // after it.
    StandInServices services;
    RobotPlayer player;
};
}

// Shares a find, uploads the progress, deletes it on the disk and downloads it again. The game is
// closed before the saves are read or removed, so that it does not write them meanwhile.
TEST_F(Online, aFindIsSharedAndTravelsThroughTheCloud)
{
    begin();
    findLava();
    player.click("share_container");
    takePicture("share");
    player.click("root left");    // the browser logs in at both networks
    player.click("root middle");
    player.click("root middle");
    // A post arrives some time after the click, so the memory of the services is asked again and
    // again until the text turns up.
    const auto hasArrived = [this](const std::string& post)
    { return player.waitUntil([&] { return services.ask("/control/memory").find(post) != std::string::npos; }); };
    EXPECT_TRUE(hasArrived("Earth + Fire = Lava"));
    EXPECT_TRUE(hasArrived("\"kind\": \"feed\""));

    leave();

    player.startAgain();
    player.click("cloud");
    takePicture("first-visit");
    player.click("upload_button");
    player.click("middle");
    leave();
    const auto saves = readSaves();
    ASSERT_FALSE(saves.empty());
    loseSaves();

    player.startAgain();
    player.click("cloud");
    takePicture("comparison");
    player.click("download_button");
    player.click("left");
    player.click("middle");
    leave();
    // Each save that is there after the download must have been there before, with the same bytes.
    for (const auto& [path, bytes] : readSaves())
        EXPECT_TRUE(saves.contains(path) && saves.at(path) == bytes) << path;
}

TEST_F(Online, whateverAServerDoesTheGameGoesOnAndTellsTheTruth)
{
    const char* const troubles[] = {"fail", "cut", "garbage", "close"};
    // Orders a kind of trouble for a path, once unless told otherwise, so each round below asks
    // for its own.
    const auto makeTrouble = [&](const std::string& where, const std::string& how, const std::string& times = "1")
    { services.ask("/control/trouble?on=" + where + "&how=" + how + "&times=" + times); };

    begin();
    player.click("cloud");
    player.click("facebook_button");
    player.click("root middle");    // a present for the login
    player.click("upload_button");
    player.click("middle");
    for (const char* trouble : troubles)
    {
        makeTrouble("/cloud/", trouble);
        player.click("cloud");
        player.lookFor("right");    // "Try again?"
        takePicture(trouble);
        player.click("right");
    }

    findLava();
    for (const char* trouble : troubles)
    {
        // Both paths for posts get the same trouble, and the player must still be able to close
        // the messages and share again in the next round.
        makeTrouble("/me/feed", trouble);
        makeTrouble("/statuses/", trouble);
        player.click("share_container");
        player.click("root left");
        player.lookFor("root middle");
        takePicture("share-" + std::string(trouble));
        player.click("root middle");
        player.click("root middle");
    }

    // With nothing answering, the menus must still open and the game must still end with code 0.
    makeTrouble("", "hang", "100");
    goToMenu();
    player.click("cloud");
    player.click("options");
    player.click("Options back");
    leave();
}
