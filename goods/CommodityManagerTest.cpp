/*
 * Tests how bonus packs are read, drawn and given out as surprises. Three tests load a few packs
 * of their own through the fixture and compare what the manager made of them. The last two load
 * the game's own shop file and check its contents instead. Where packs are drawn many times, the
 * random numbers are seeded first, so a failure comes back in the next run.
 */
#include "core/Random.h"
#include "core/Xml.h"
#include "goods/BonusPackReward.h"
#include "goods/GoodsFixture.h"
#include "platform/SaveFile.h"

#include <gtest/gtest.h>

#include <map>

class BonusPacks : public testing::Test, public GoodsFixture
{
protected:
    // Counts the drawn packs by name, with a null result counted as "none". Seeding in here makes
    // the outcome of a call independent of the draws before it.
    std::map<std::string, int> draw(int day, bool withoutMana, int times)
    {
        seedRandom(1);
        std::map<std::string, int> drawn;
        for (int i = 0; i < times; ++i)
        {
            const BonusPack* pack = commodities.pickRandomBonusPack(day, withoutMana);
            ++drawn[pack ? pack->name : "none"];
        }
        return drawn;
    }
};

TEST_F(BonusPacks, areReadFromTheDataFileAndFromSettingsOverIt)
{
    config.setString("bonus_pack_1", "");
    // A day of 2.9 is cut to 2 and "no" is read as false. Of the two entries for hint1 the first
    // counts, which gives 2 and neither 7 nor 9.
    config.setString("bonus_pack_2", R"({"name":"small", "day":2.9, "consumable":"no",
        "items":[{"name":"hint1", "amount":2}, {"name":"hint1", "amount":7}, {"name":"hint2", "amount":0}]})");
    // The commodity that the shop does not know is dropped, so two of the three items are left and
    // hint1 moves up to index 1.
    load(R"(<BonusPack name="big" chance="3" needApply="0">
                <Commodity name="mana" amount="20" show_amount="0"/>
                <Commodity name="unheard of" amount="1"/>
                <Commodity name="hint1" amount="1"/>
            </BonusPack>
            <BonusPack name="small"><Commodity name="mana" amount="5"/></BonusPack>)");

    const BonusPack& big = *commodities.getBonusPack("big");
    ASSERT_EQ(big.items.size(), 2u);
    EXPECT_EQ(big.items[1].commodity, &good("hint1"));
    EXPECT_FALSE(big.items[0].showAmount);
    EXPECT_FALSE(big.needApply);
    EXPECT_EQ(big.toJson(), R"({"name":"big","stat":"","header":"","day":0,"chance":3,"needApply":false,"text":"",)"
                            R"("items":[{"name":"mana","amount":20,"showAmount":false},)"
                            R"({"name":"hint1","amount":1,"showAmount":true}]})");

    const BonusPack& small = *commodities.getBonusPack("small");
    EXPECT_EQ(small.day, 2);
    EXPECT_FALSE(small.consumable);
    EXPECT_EQ(small.getAmount("hint1"), 2);
    // The pack from the settings replaces the one of the same name as a whole, so the 5 mana from
    // the file are not merged in.
    EXPECT_EQ(small.getAmount("mana"), 0);
    EXPECT_EQ(commodities.getBonusPack(""), nullptr) << "a product without a bonus would have one";
}

TEST_F(BonusPacks, areDrawnByTheirChances)
{
    // Without the mana pack the chances add up to 1 + 1 + 2 = 4, so 4000 draws should give about
    // 1000, 1000 and 2000. "never" has no chance set and must not turn up. On day 7 the packs of
    // day 5 are expected, but not the one of day 6.
    load(R"(<BonusPack name="a" day="5" chance="1"/><BonusPack name="b" day="5" chance="1"/>
            <BonusPack name="c" day="5" chance="2"/><BonusPack name="never" day="5"/>
            <BonusPack name="mana" day="5" chance="4"/><BonusPack name="six" day="6" chance="1"/>)");

    std::map<std::string, int> drawn = draw(7, true, 4000);
    EXPECT_EQ(drawn.size(), 3u);
    // The standard deviation here is about 27, the root of 4000 * 1/4 * 3/4, so 100 leaves ample
    // room for chance.
    EXPECT_NEAR(drawn["a"], 1000, 100);
    EXPECT_NEAR(drawn["b"], 1000, 100);
    EXPECT_NEAR(drawn["c"], 2000, 100);
    // With mana allowed its pack has 4 of 8 chances, so 100 draws practically cannot miss it. On
    // day 4 there is nothing to draw yet.
    EXPECT_EQ(draw(5, false, 100).count("mana"), 1u);
    EXPECT_EQ(draw(4, false, 1).count("none"), 1u);
}

TEST_F(BonusPacks, aSurpriseIsAChestWhereThereAreSome)
{
    load(R"(<BonusPack name="day" day="5" chance="1"/>)");
    // Takes the place of the dialog and notes which pack it was asked to show, and under which
    // stat.
    struct : BonusPackReward
    {
        std::string shown;
        bool showReward(const BonusPack*, const BonusPack* pack, const std::string&, DialogDelegate*) override
        {
            shown = pack->name + ", " + pack->stat;
            return true;
        }
    } box;

    // The pack in the file has no stat, so the one expected here is filled in on the way. A chest,
    // once there is one, is preferred to the random pack and keeps its own stat.
    good("bonuspack").add(1, true);
    EXPECT_EQ(box.shown, "day, commodity_random_bonuspack");
    commodities.addBonusPack(R"({"name":"surprise_chest_1", "stat":"chest"})");
    good("bonuspack").add(1, true);
    EXPECT_EQ(box.shown, "surprise_chest_1, chest");
}

TEST_F(BonusPacks, ofTheGameHoldGoodsThatExist)
{
    std::string& text = device.files["shop"];
    ASSERT_TRUE(readWholeFile(GAME_DATA "/shop/commodities.xml", text));
    commodities.load("shop");

    TiXmlDocument document;
    ASSERT_TRUE(loadXmlDocument(document, "shop"));
    for (auto* entry : getXmlChildren(document.RootElement()))
    {
        const std::string name = getXmlAttribute(entry, "name");
        if (entry->ValueStr() == "Commodity")
        {
            EXPECT_TRUE(commodities.getCommodity(name)) << "shop/commodities.xml:" << entry->Row() << ": " << name;
            continue;
        }

        ASSERT_TRUE(commodities.getBonusPack(name)) << name;
        // Unknown commodities are dropped on reading, so fewer items than child elements point to
        // a wrong name in the shop file.
        EXPECT_EQ(commodities.getBonusPack(name)->items.size(), getXmlChildren(entry).size()) << name;
    }
}

TEST_F(BonusPacks, thatSurpriseAreWorthTheirPrice)
{
    std::string settings;
    ASSERT_TRUE(readWholeFile(GAME_DATA "/data/config.txt", settings));
    ASSERT_TRUE(readWholeFile(GAME_DATA "/shop/commodities.xml", device.files["shop"]));
    commodities.load("shop");
    // The prices come from the game's own settings, not from the fixture's config.
    const Config prices(settings);
    const auto priceOf = [&](const std::string& name) { return prices.getInt(good(name).info.priceKey); };

    seedRandom(1);
    for (int i = 0; i < 200; ++i)
    {
        const BonusPack& pack = *commodities.pickSurprise();
        float worth = 0;
        // A price is for info.amount pieces: at 100 for 5, an item of 2 adds 100 * 2 / 5 = 40. A
        // repetition guard adds nothing, because a player who owns it already gains nothing by it.
        for (const BonusPackItem& item : pack.items)
            if (const CommodityInfo& info = item.commodity->info; info.name != "disable_repetitions")    // had before
                worth += priceOf(info.name) * static_cast<float>(item.amount) / info.amount;
        ASSERT_GE(worth, priceOf("bonuspack")) << pack.name;
    }
}
