/*
 * Checks the single kinds of goods through add(), spend(), update() and getIndicator(). Many tests
 * write the starting amounts straight into the settings, where the goods look them up, then act on
 * one commodity and compare what it and its neighbours report. Hints follow the fixture's clock,
 * which a test moves by hand, and they change during update(). The tests of the repetition guard
 * build their own fixture, because what matters there is the state and the time at loading.
 */
#include "core/Clock.h"
#include "core/TestEar.h"
#include "goods/CommodityFrame.h"
#include "goods/CommodityHint.h"
#include "goods/GoodsFixture.h"

#include <gtest/gtest.h>

class Goods : public testing::Test, public GoodsFixture
{
protected:
    Goods() { load(); }

    void expectIndicator(const std::string& name, CommodityIndicator::Kind kind, float priceFactor, int quantity)
    {
        const CommodityIndicator indicator = good(name).getIndicator();
        EXPECT_EQ(indicator.kind, kind) << name;
        EXPECT_FLOAT_EQ(indicator.priceFactor, priceFactor) << name;
        EXPECT_EQ(indicator.quantity, quantity) << name;
    }
};

TEST_F(Goods, whatWasEarnedIsSpentBeforeWhatWasBought)
{
    // Starting from 30 earned and 100 bought, a price of 50 takes the 30 and then 20 of the
    // bought, which leaves 80. A price of 200 is more than there is: both end at 0 and do not wrap
    // round. The amounts are set again for each case, as spending changes them.
    const struct
    {
        uint32_t price, free, bought;
    } cases[] = {{0, 30, 100}, {30, 0, 100}, {50, 0, 80}, {130, 0, 0}, {200, 0, 0}};

    for (const auto& [price, free, bought] : cases)
    {
        config.setInt("initgame_params_mana", 30);
        config.setInt("initgame_params_mana_buy", 100);
        good("mana").spend(price);
        EXPECT_EQ(good("mana").getFreeAmount(), free) << price;
        EXPECT_EQ(good("mana").getBoughtAmount(), bought) << price;
    }
}

TEST_F(Goods, unlimitedManaIsNeverLessButTellsOfEverySpending)
{
    config.setInt("initgame_params_mana", 40);
    config.setBool("mana_unlimited_purchased", true);
    // The ear also listens for commodity_cgf_changed, so the list below proves that this event is
    // not sent while the amount stays the same.
    Ear log({"mana_subtracted", "event_mana_depleted", "commodity_cgf_changed"});

    good("mana").spend(30);
    EXPECT_EQ(good("mana").getAmount(), 40u);
    EXPECT_EQ(log.heard, (std::vector<std::string>{"mana_subtracted", "event_mana_depleted"}));
}

TEST_F(Goods, usedUpHintsComeBackAfterAWhile)
{
    Commodity& hint = good("hint1");
    hint.spend(hint.getAmount());
    now += 1'000'000;
    // The wait begins while the clock is far ahead. When the clock goes back, the next update has
    // to start the wait again from the right time, or the hint would be gone for 1,000,060 seconds
    // instead of 60.
    commodities.update();    // starts to wait
    now -= 1'000'000;        // the clock was wrong
    commodities.update();
    now += 59;
    commodities.update();
    EXPECT_EQ(hint.getAmount(), 0u);

    // The sixtieth second completes the wait. The second update shows that one wait brings one
    // hint and one notification.
    now += 1;
    commodities.update();
    commodities.update();
    EXPECT_EQ(hint.getAmount(), 1u);
    ASSERT_EQ(notifications->getNotifications().size(), 1u);
    EXPECT_EQ(notifications->getNotifications()[0]->icon, "/hint/hint_1_recharged.png");
}

TEST_F(Goods, aHintFromElsewhereEndsTheWait)
{
    Commodity& hint = good("hint2");
    hint.spend(hint.getAmount());
    commodities.update();
    now += 500;
    // 500 of the 600 seconds have passed when a hint arrives from elsewhere. Once it is spent a
    // full wait starts, ending at now + 600 and not at now + 100.
    hint.add(1, true);
    hint.spend(1);
    commodities.update();
    EXPECT_EQ(dynamic_cast<CommodityHint&>(hint).getRechargeTime(), now + 600);
}

TEST_F(Goods, whichHintsComeBackDependsOnTheKindOfGameAndTheStore)
{
    class OtherDevice : public FakeDevice
    {
    public:
        OtherDevice(int type, std::string store) : type(type), store(std::move(store)) {}
        int getGameType() const override { return type; }
        std::string getStore() const override { return store; }
        int type;
        std::string store;
    };
    // The seconds are those for hint1, hint2 and hint3, and 0 stands for a hint that does not come
    // back. The third one returns, after a day, just in the last case, where only the store
    // differs from the first.
    const struct
    {
        int gameType;
        std::string store;
        int64_t seconds[3];
    } cases[] = {{4, "QUORV", {60, 600, 0}}, {32, "QUORV", {600, 0, 0}}, {4, "Torvex", {60, 600, 86400}}};

    for (const auto& [gameType, store, seconds] : cases)
    {
        OtherDevice other(gameType, store);
        for (int i = 0; i < 3; ++i)
        {
            auto& hint = dynamic_cast<CommodityHint&>(good("hint" + std::to_string(i + 1)));
            EXPECT_EQ(hint.getRechargeInterval(), seconds[i]) << gameType << store << i + 1;
        }
    }
}

TEST_F(Goods, marksLastForTheHoursBoughtAfterThoseThatAreLeft)
{
    auto& marks = dynamic_cast<CommodityFrame&>(good("dotted"));
    // Half an hour is added to round to the nearest hour. If a second passes meanwhile, 35999 +
    // 1800 = 37799 still gives 10, where plain division would give 9.
    const auto hoursLeft = [&] { return (marks.getEndTime() - systemSeconds() + 1800) / 3600; };

    // The end lies more than a day in the past. The 10 hours added below must count from now, not
    // from that end; the next 24 are put on top of them, which makes 34.
    config.setInt("initgame_params_nonpaired", static_cast<uint32_t>(systemSeconds() - 100000));
    EXPECT_EQ(marks.getAmount(), 0u);
    expectIndicator("dotted", CommodityIndicator::Buyable, 1, 24);

    marks.add(10, false);
    EXPECT_EQ(hoursLeft(), 10);
    marks.add(24, true);
    EXPECT_EQ(hoursLeft(), 34);
    // While the marks last the amount is 1, not the hours left, and spending that 1 ends them at
    // once.
    EXPECT_EQ(marks.getAmount(), 1u);
    expectIndicator("dotted", CommodityIndicator::Active, 0.5f, 1);

    marks.spend(1);
    EXPECT_EQ(marks.getAmount(), 0u);
}

TEST_F(Goods, marksTellOnceWhenTheirTimeIsOver)
{
    good("dotted").add(1, false);
    // This update lets the marks take note that they are running, before the ear listens. After
    // that, one event is expected when the time runs out, however many updates follow.
    commodities.update();
    Ear log({"commodity_cgf_changed"});
    commodities.update();
    EXPECT_TRUE(log.heard.empty());
    config.setInt("initgame_params_nonpaired", static_cast<uint32_t>(systemSeconds() - 1));
    commodities.update();
    commodities.update();
    EXPECT_EQ(log.heard.size(), 1u);
}

TEST_F(Goods, onlyOneKindOfLightBurns)
{
    // One type and one power are kept for all the lights, so a light of another type counts as 0.
    // With 40 of 100 left, light2 offers the missing 60 at 0.6 of the price.
    config.setInt("initgame_params_light_type", 2);
    config.setInt("initgame_params_light_power", 40);
    expectIndicator("light2", CommodityIndicator::Buyable, 0.6f, 60);
    EXPECT_EQ(good("light1").getAmount(), 0u);
    good("light1").spend(10);
    EXPECT_EQ(good("light2").getAmount(), 40u);

    // Another kind replaces the burning one and starts at 30, without the 40 of light2. Adding 90
    // to the same kind would make 120, but stops at 100.
    good("light1").add(30, true);
    EXPECT_EQ(good("light1").getAmount(), 30u);
    EXPECT_EQ(good("light2").getAmount(), 0u);
    good("light1").add(90, true);
    expectIndicator("light1", CommodityIndicator::Full, 1, 0);

    // A single piece of light3 sets the full power of 100. It is not used up in parts: spending 50
    // changes nothing, spending 100 ends it.
    good("light3").add(1, true);
    EXPECT_EQ(config.getInt("initgame_params_light_power"), 100u);
    expectIndicator("light1", CommodityIndicator::Hidden, 1, 0);
    expectIndicator("light3", CommodityIndicator::Active, 0.5f, 100);
    good("light3").spend(50);
    EXPECT_EQ(good("light3").getAmount(), 100u);
    good("light3").spend(100);
    EXPECT_EQ(good("light3").getAmount(), 0u);
    EXPECT_EQ(good("light1").getAmount(), 0u);

    good("light3").add(100, true);
    // Giving light3 back leaves a full light1, while spending it above left no light at all.
    good("light3").giveBack(100);
    EXPECT_EQ(good("light3").getAmount(), 0u);
    EXPECT_EQ(good("light1").getAmount(), 100u);
}

TEST(RepetitionGuard, staysForGoodWhateverTheClockSays)
{
    GoodsFixture game;
    game.load();
    game.good("disable_repetitions").add(1, true);
    // This is beyond 2147483647, the largest signed 32-bit number, so an end time kept in one
    // would be over by now.
    game.now = 2'200'000'000;    // after January 2038
    game.load();
    EXPECT_EQ(game.good("disable_repetitions").getAmount(), 1u);
}

TEST(RepetitionGuard, hoursLeftInAnOlderGameKeepItForGood)
{
    for (const bool hasHoursLeft : {true, false})
    {
        GoodsFixture game;
        const int64_t end = game.now + (hasHoursLeft ? 3600 : 0);
        // The end time has to be in the settings before load(), which turns hours that are left
        // into a lasting guard. An end equal to now counts as over, so the second round gives 0.
        game.config.setInt("initgame_params_disable_repetitions_buy", static_cast<uint32_t>(end));
        game.load();
        game.now += 1'000'000;
        EXPECT_EQ(game.good("disable_repetitions").getAmount(), hasHoursLeft ? 1u : 0u);
    }
}
