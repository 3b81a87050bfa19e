/*
 * Drives the companion without a real message box: the fixture catches the box and tag that
 * showOffer passes on, and the tests call dialogShown and answer by themselves. They cover a good
 * sold for mana, the prices of a product, and what the event chooses as offers are added. Events
 * are handed straight to onEvent, so willAppear plays no part.
 */
#include "shop/offers/ActionNotification.h"
#include "game/state/GameFlow.h"
#include "shop/ShopFixture.h"
#include "ui/TestBox.h"
#include "ui/widgets/JImage.h"
#include "ui/widgets/Label.h"

using testing::ElementsAre;

namespace
{
struct ActionNotificationTest : testing::Test, ShopFixture
{
    ActionNotificationTest()
    {
        device.priceOfAll = "0.99";
        open();
    }
    // Takes the place of showing the box and doesn't call the delegate. The labels are added here
    // because text() reads them back after the companion has filled them.
    JMessageBox* fillMessageBox(JMessageBox* filled, DialogDelegate*, DialogTag shownTag, const std::string&,
                                const std::string& first, const std::string& second) override
    {
        EXPECT_FALSE(first.empty() || second.empty()) << "the box would hide its buttons";
        box = filled;
        tag = shownTag;
        for (const char* name : {"price", "discount", "discount_percent", "mana", "old_price", "new_price"})
            box->adopt(std::make_unique<Label>(name));
        box->set("price_format", "$%s");
        return box;
    }
    std::string text(const char* label) { return box->findChildOf<Label>(label)->getText(); }
    // The recorded tag leads the answer to the branch for the offer shown last.
    void answer(int result)
    {
        TestBox pressed;
        pressed.ask(&companion, tag);
        pressed.answer(result);
    }

    GameFlow flow;
    ActionNotification companion;
    JMessageBox* box = nullptr;
    DialogTag tag = 0;
};
}

TEST_F(ActionNotificationTest, sellsAGoodForLessMana)
{
    config.setInt("price_shop_hint1", 100);
    companion.showOffer({ActionOffer::Bank, "hint1", R"({"hint1": -30})", 70});
    companion.dialogShown(box, tag);
    EXPECT_EQ(text("price"), "100");
    EXPECT_EQ(text("discount"), "70");
    EXPECT_EQ(text("discount_percent"), "-30%");

    const uint32_t hints = good("hint1").getAmount();
    // All mana is taken away, so the yes must fail. The companion keeps its offer, and the same
    // one can be answered again: no leaves 100, yes leaves 100 - 70 = 30.
    good("mana").spend(mana());
    answer(JMessageBox::LeftButton);
    EXPECT_EQ(good("hint1").getAmount(), hints);    // too little mana
    good("mana").add(100, false);
    answer(JMessageBox::RightButton);
    EXPECT_EQ(mana(), 100);
    answer(JMessageBox::LeftButton);
    EXPECT_EQ(mana(), 30);
    EXPECT_GT(good("hint1").getAmount(), hints);
}

TEST_F(ActionNotificationTest, showsWhatAProductWouldCostOtherwise)
{
    config.setString("inapp3", R"({"id":"mana1000", "what":"mana1000", "bonus":"gift"})");
    companion.showOffer({ActionOffer::Shop, "inapp3", config.getString("inapp3")});
    companion.dialogShown(box, tag);
    EXPECT_EQ(text("mana"), "1000");
    EXPECT_EQ(text("old_price"), "$9.99");    // five times the price, as prices usually are
    EXPECT_EQ(text("new_price"), "$0.99");
}

TEST_F(ActionNotificationTest, whoAsksWhatIsOnSaleIsShownIt)
{
    // The same question is asked three times while more goes on sale: with nothing on offer it
    // leads to "Shop".
    const Event question{"e_show_action"};
    companion.onEvent(question);
    EXPECT_FALSE(box);
    EXPECT_THAT(layoutChanges, ElementsAre(testing::Pair("Shop", testing::_)));

    // The pack's amount of -30 serves as the discount on hint1 once its offer is started further
    // down.
    commodities.addBonusPack(R"({"name":"auto_offer_lt_100_mp", "items":[{"name":"hint1", "amount":-30}]})");
    device.files["data/data/auto_offers_presets.xml"] =
        R"(<Offers><Offer id="auto_offer_episode_unlock" period="60" bonus_type="inapp_mana_x2" inapp_info_id="inapp3"/>
                   <Offer id="auto_offer_lt_100_mp" period="60" bonus_type="discount"/></Offers>)";
    for (const char* key :
         {"auto_offers_enabled", "inapp_mulx2_bonuses_enabled", "auto_shop_discount_bonuses_enabled"})
        config.setBool(key, true);
    autoOffers.emplace().startOffer("auto_offer_episode_unlock", false);
    companion.onEvent(question);
    EXPECT_FALSE(box);
    EXPECT_EQ(layoutChanges.back().first, "ShopMoney") << "where mana comes twice";

    autoOffers->startOffer("auto_offer_lt_100_mp", false);
    companion.onEvent(question);
    EXPECT_TRUE(box);
    // The tag tells that the box came from the discounted hint and not from a product, which would
    // have brought Shop.
    EXPECT_EQ(tag, DialogTag(ActionOffer::Bank));
}
