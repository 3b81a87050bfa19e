/*
 * Checks what a new element costs in light, what happens when there is too little, and how light
 * comes back. The fixture loads a game of 100 elements, two of them given at the start, on a
 * device whose kind of game can be changed. The tests put the power and the start of the recharge
 * straight into the config, then make a reaction or call the timer and compare.
 */
#include "core/Config.h"
#include "game/GameFixture.h"

#include <gmock/gmock.h>

namespace
{
struct LightDevice : FakeDevice
{
    int getGameType() const override { return type; }
    int type = F2pGame;
};
}

struct LightTest : testing::Test, GameFixture
{
    LightTest()
    {
        write("quorvane.xml", R"(<Game><Package name="a" file="a.xml" unlocked="1"/></Game>)");
        std::string elements, reactions;
        for (int i = 0; i < 100; ++i)
            elements += "<Element group=\"Numbers\">" + std::to_string(i) + "</Element>";
        writeEpisode("a", "<Start><Element>0</Element><Element>1</Element></Start>", elements,
                     "0, 1, 2, 1\n0, 0, 3\n0, 3, 4\n");
        device.files.swap(lightDevice.files);
        start().setCurrentGame("a");
    }

    // Members of this class are destroyed before those of its base classes, so the flow is dropped
    // here or it would outlive lightDevice.
    ~LightTest() override { flow.reset(); }

    void setLight(uint32_t power, int64_t secondsAgo)
    {
        config.setInt("initgame_params_light_power", power);
        config.setInt("light_timer", static_cast<uint32_t>(now - secondsAgo));
    }
    void react(const std::string& first, const std::string& second)
    {
        const ReactionSource source(first, second);
        flow->makeReaction(source, flow->getCurrentGame()->findReactionResult(source));
    }

    LightDevice lightDevice;
    Pentagram timer;
};

TEST_F(LightTest, newElementsCostLight)
{
    const struct
    {
        int gameType;
        uint32_t lightType, power, left;
        bool isLocked;
    } cases[] = {
        {F2pGame, 1, 80, 70, false},  {FreeBlitzGame, 2, 80, 75, false}, {BlitzGame, 3, 80, 80, false},
        {PaidGame, 1, 80, 80, false}, {F2pGame, 1, 10, 0, false},        {F2pGame, 1, 9, 0, true},
        {F2pGame, 1, 0, 0, true},     {PaidGame, 1, 0, 0, false},        {BlitzGame, 2, 5, 0, false},
    };
    // A new element costs 10 at type 1 and 5 at type 2. With 10 the light is just enough and falls
    // to 0; with 9 it also falls to 0, but the element is locked. A PaidGame pays nothing, even at
    // 0.
    for (const auto& [gameType, lightType, power, left, isLocked] : cases)
    {
        lightDevice.type = gameType;
        config.setInt("initgame_params_light_type", lightType);
        setLight(power, 0);
        Game& game = *flow->getCurrentGame();
        // Starting over makes 2 unknown again; otherwise the cases after the first would find
        // nothing new.
        game.reset(Game::StartOver);
        react("0", "1");
        EXPECT_EQ(config.getInt("initgame_params_light_power"), left) << gameType << " " << lightType << " " << power;
        EXPECT_EQ(game.isElementReady("2"), !isLocked) << gameType << " " << lightType << " " << power;
        EXPECT_EQ(game.getElement("2")->unlockTime, isLocked ? now + 120 : 0);    // a minute for each element found
        EXPECT_EQ(game.lockedElements.size(), isLocked ? 1u : 0u);

        game.update(16);
        EXPECT_EQ(game.isElementReady("2"), !isLocked);    // only mana or another kind of the game unlocks it
    }
}

TEST_F(LightTest, lightComesBackQuicklyUpToFourReactionsAndThenEvenly)
{
    // 98 elements to find: 10 * (98 * 10800 / (98 * 150)) / 10 = 72 seconds for one unit at the start of the game.
    const struct
    {
        uint32_t power;
        int64_t elapsed;
        uint32_t newPower;
        int64_t rest;
    } cases[] = {
        {10, 71, 10, 71},            // not a whole one yet
        {10, 150, 12, 6},            //
        {35, 500, 40, 140},          // five units in 360 seconds; from there on one takes 360
        {35, 750, 41, 30},           //
        {50, 730, 52, 10},           //
        {10, -50, 10, -50},          // the clock was put back
        {10, -31'000'000, 10, 0},    // by a year
    };
    for (const auto& [power, elapsed, newPower, rest] : cases)
    {
        setLight(power, elapsed);
        // The 5000 ms do not count: the gain follows from the stored time. 750 seconds at 35 give
        // five units for 360 and one more for another 360, and the remaining 30 stay in the timer.
        timer.onTimer(5000);
        EXPECT_EQ(getLightPower(), newPower) << power << " after " << elapsed;
        EXPECT_EQ(now - getLightTimer(), rest) << power << " after " << elapsed;
    }

    // One unit for 360 seconds fills it up; the other 9640 are dropped.
    setLight(99, 10000);
    timer.onTimer(5000);
    EXPECT_EQ(getLightPower(), 100u);
    EXPECT_EQ(getLightTimer(), 0);

    setLight(45, 0);
    timer.onTimer(5000);
    EXPECT_EQ(getLightWaitTime(), 5 * 360);

    config.setInt("lightpower_inc_by_regular_new", 0);
    timer.onTimer(5000);
    EXPECT_EQ(getLightWaitTime(), 0);
}

TEST_F(LightTest, theFirstStartCountsFromNow)
{
    config.setInt("initgame_params_light_power", 80);
    // A stored 0 must not be taken for a real time, or the light would be full at once.
    config.setInt("light_timer", 0);
    timer.onTimer(5000);
    EXPECT_EQ(getLightPower(), 80u);
    EXPECT_EQ(getLightTimer(), now);
}

TEST_F(LightTest, theNextPlayerWaitsAsLongAsTheirOwnGameSays)
{
    setLight(45, 0);
    EXPECT_EQ(getLightRechargeTime(), 360);
    setLight(10, 0);
    // The 360 asked for above must not survive the reload: at 10 a unit takes 72 seconds, and ten
    // units lead to 20.
    flow->reload();
    flow->setCurrentGame("a");
    EXPECT_EQ(getLightWaitTime(), 10 * 72);
}
