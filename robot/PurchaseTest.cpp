// What was paid in the browser is in the game once, whatever happened to the game in between.
#include "core/Config.h"
#include "robot/RobotPlayer.h"
#include "robot/StandInServices.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace fs = std::filesystem;

namespace
{
struct Purchases : testing::Test
{
    int countUnconfirmed() const { return std::stoi(services.ask("/control/unconfirmed")); }
    int countReports() const { return std::stoi(services.ask("/control/reports")); }    // of what was paid
    fs::file_time_type getSaveTime() const                                              // of the goods
    {
        // With an error code the call doesn't throw: a file that isn't there yet gives the
        // smallest time, so its first appearance counts as a change too.
        std::error_code error;
        return fs::last_write_time(player.getHome() + "/Quorv/Quorvane/default/config.txt", error);
    }
    void pay()
    {
        services.ask("/control/pay?sku=mana200");
        ++paid;
    }
    // The sum must match exactly, so a purchase that was lost shows as well as one handed over
    // twice. The save is read after the game has ended, when it can't be writing it any more.
    void expectAllMana(const std::string& name = "default")
    {
        EXPECT_TRUE(player.waitUntil([this] { return countUnconfirmed() == 0; }));
        player.end(SIGTERM);
        EXPECT_EQ(Config(player.readSave(name + "/config.txt")).getInt("initgame_params_mana_buy"), 200u * paid);
    }

    // Members are built in this order and destroyed in reverse: the services are there before the
    // game starts and until it has ended.
    StandInServices services;
    RobotPlayer player{1024, 768};
    int paid = 0;
};
}

// The browser pays as soon as its page opens.
TEST_F(Purchases, beginInTheShopAndEndInTheBrowser)
{
    player.lookFor("middle");
    for (const char* key : {"a", "n", "n"})
        player.press(key);
    player.click("middle");
    player.click("shop");
    player.click("bank");
    player.lookForScreen("ShopMoney");
    player.lookFor("inapp1 buy_btn");
    player.click("inapp1 buy_btn");
    player.lookFor("left");
    EXPECT_TRUE(player.saveScreenshot(SCREENSHOTS "/1024-bank.png"));
    player.click("left");
    // This purchase comes from the browser, so it is counted by hand; pay() would ask for a second
    // one.
    ++paid;
    EXPECT_TRUE(player.waitUntil([this] { return countReports() > 0; }));
    player.end(SIGKILL);
    player.startAgain();
    // The save lies under the three letters typed at the beginning.
    expectAllMana("ann");
}

// More kills in a row: QUORVANE_KILLS=200. Those of a run that failed: QUORVANE_SEED, which it told
TEST_F(Purchases, surviveCrashes)
{
    const char* const wanted = std::getenv("QUORVANE_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 6;
    const char* const oldSeed = std::getenv("QUORVANE_SEED");
    const unsigned seed = oldSeed ? std::strtoul(oldSeed, nullptr, 10) : std::random_device{}();
    SCOPED_TRACE("QUORVANE_SEED=" + std::to_string(seed));
    std::mt19937 random(seed);
    // All waits draw from one generator, and whether a round draws depends on i alone. The same
    // seed therefore gives the same waits, though the game's own timing may still differ.
    const auto waitUpTo = [&](int longest)
    { std::this_thread::sleep_for(std::chrono::milliseconds(std::uniform_int_distribution(0, longest)(random))); };

    ASSERT_TRUE(player.waitForFirstScreen());
    for (int i = 0; i < kills; ++i)
    {
        pay();
        const int reports = countReports();
        // The rounds take turns at three moments for the kill: anywhere in the first four seconds,
        // around the change of the save, and shortly after the last confirmation.
        if (i % 3 == 0)
            waitUpTo(4000);
        else if (i % 3 == 1)    // while the goods are handed over
        {
            const auto before = getSaveTime();
            player.waitUntil([&] { return countReports() > reports; });
            const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(3);
            // This loop doesn't sleep as waitUntil() does, because a millisecond could already
            // miss the moment. The limit ends it when the save doesn't change.
            while (getSaveTime() == before && std::chrono::steady_clock::now() < limit)
                ;    // each moment counts
            // Of these rounds, the odd ones (1, 7) kill as soon as the change is seen, the even
            // ones (4, 10) up to 5 ms later.
            if (i % 2 == 0)
                waitUpTo(5);
        }
        else    // while the confirmation is noted down
        {
            player.waitUntil([&] { return countUnconfirmed() == 0; });
            waitUpTo(60);
        }
        player.end(SIGKILL);
        // In even rounds a second purchase is made while no game runs, so the next start has to
        // find it.
        if (i % 2 == 0)
            pay();
        player.startAgain();
    }
    // With six kills, each round pays once and rounds 0, 2 and 4 pay again: 9 purchases, 1800
    // mana.
    expectAllMana();
}

TEST_F(Purchases, waitForRoomOnTheDisk)
{
    ASSERT_TRUE(player.waitForFirstScreen());
    services.makeTrouble("ask_xsolla", "cut");
    for (const bool crashes : {false, true})
    {
        player.fillDisk(true);
        pay();
        const int reports = countReports();
        // Three more reports are awaited: from 1 on, until there are 4. That the same purchase
        // comes back shows that it isn't settled while the disk is full.
        player.waitUntil([&] { return countReports() > reports + 2; });
        EXPECT_EQ(countUnconfirmed(), 1);    // the game would forget it if it ended now
        // The file size limit goes with the killed process; the new one inherits the robot's own.
        if (crashes)
        {
            player.end(SIGKILL);
            player.startAgain();
        }
        player.fillDisk(false);
        EXPECT_TRUE(player.waitUntil([this] { return countUnconfirmed() == 0; }));
    }
    expectAllMana();
}
