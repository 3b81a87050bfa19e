#include "shop/purchases/InAppWidget.h"
#include "shop/ShopFixture.h"
#include "shop/ShopScreenFixture.h"
#include "ui/TestBox.h"
#include "ui/widgets/Label.h"

using testing::ElementsAre;

namespace
{
struct InAppWidgetTest : testing::Test, ShopFixture
{
    InAppWidgetTest()
    {
        device.priceOfAll = "1.99";
        open();
        for (const char* name : {"price", "old_price", "manna", "text_star"})
            tile.adopt(std::make_unique<Label>(name));
        for (const char* name : {"cross_out", "stars", "buy_btn", "bought_btn"})
            tile.adopt(std::make_unique<Widget>(name));
        tile.set("price_format", "$%s");
    }
    std::string text(const char* label) { return tile.findChildOf<Label>(label)->getText(); }
    bool isShown(const char* part) { return tile.findChild(part)->isVisible(); }

    InAppWidget tile{"inapp3"};
};
}

TEST_F(InAppWidgetTest, showsWhatAProductCostsBringsAndSaves)
{
    tile.willAppear();
    EXPECT_EQ(text("price"), "$1.99");
    EXPECT_EQ(text("old_price"), "$9.99");    // 1000 at the price of 200, as prices usually are
    EXPECT_EQ(text("manna"), "1000");
    EXPECT_TRUE(isShown("stars"));
    EXPECT_TRUE(isShown("buy_btn"));
    EXPECT_FALSE(isShown("bought_btn"));

    device.priceOfAll = "";    // the store doesn't answer any more
    config.setBool("mana_unlimited_purchased", true);
    sendEvent("e_update_inapp_widget");
    EXPECT_EQ(text("price"), "---");
    EXPECT_FALSE(isShown("old_price"));
    EXPECT_FALSE(isShown("buy_btn"));
    EXPECT_TRUE(isShown("bought_btn"));
}

TEST_F(InAppWidgetTest, itsPictureMakesRoomForWhatComesOnTop)
{
    Widget* const picture = tile.adopt(std::make_unique<Widget>("picture"));
    tile.adopt(std::make_unique<Widget>("abox"));
    for (const auto& [bonus, place] : {std::pair{"gift", -20.0f}, {"", 0.0f}})
    {
        config.setString("inapp3", std::string(R"({"id":"mana1000", "what":"mana1000", "bonus":")") + bonus + "\"}");
        open();
        tile.willAppear();
        EXPECT_EQ(picture->getPosition().y, place) << bonus;
    }
}

TEST_F(InAppWidgetTest, asksBeforeItBuys)
{
    tile.willAppear();
    EXPECT_TRUE(dispatchCommand(Command(
        "msg_box_buy_inapp", {"SURE?", "'cmd_buy':'buy_energy'", "'param_buy':'inapp3'"}, "msg_box_buy_inapp")));
    EXPECT_THAT(messages, ElementsAre("SURE?"));

    InAppWidget other("inapp1");
    other.willAppear();
    tile.didDisappear();    // the other one has taken the command over
    EXPECT_EQ(getCommandHandlerRegistry()["msg_box_buy_inapp"], &other);
}

TEST_F(InAppWidgetTest, sellsDoubledManaToWhoeverPressedBuyWhileItWasThere)
{
    commodities.addBonusPack(R"({"name":"x2_mana1000", "items":[{"name":"mana", "amount":2000}]})");
    device.files["data/data/auto_offers_presets.xml"] =
        R"(<Offers><Offer id="sale" period="60" bonus_type="inapp_mana_x2" inapp_info_id="inapp3"/></Offers>)";
    for (const char* key : {"auto_offers_enabled", "inapp_mulx2_bonuses_enabled"})
        config.setBool(key, true);
    autoOffers.emplace().startOffer("sale", false);
    tile.adopt(std::make_unique<Widget>("abox"));
    tile.willAppear();
    EXPECT_TRUE(isShown("abox"));

    struct Till : CommandHandler    // as the game's own
    {
        explicit Till(InAppWidgetTest& shop) : shop(shop) { getCommandHandlerRegistry()[""] = this; }
        bool handleCommand(const std::string&, const std::vector<std::string>& params) override
        {
            return shop.inApps->buyProduct(JsonDocument(shop.config.getString(params[0])).child("id").asString());
        }
        InAppWidgetTest& shop;
    } till(*this);
    for (const char* product : {"x2_mana1000", "mana1000"})
    {
        tile.handleCommand("msg_box_buy_inapp", {"SURE?", "'cmd_buy':'buy_energy'", "'param_buy':'inapp3'"});
        now += 61;    // it ends before the first answer
        tile.update(0);
        EXPECT_FALSE(isShown("abox"));
        TestBox question;
        question.ask(&tile, 0);
        question.answer(JMessageBox::LeftButton);
        EXPECT_EQ(device.purchases.back().storeId, product);
    }
}

TEST_F(ShopScreenFixture, sellsNoManaToWhoeverHasItWithoutEnd)
{
    InAppManager purchases("save/purchases.xml");
    for (const bool hasEnd : {true, false})
    {
        config.setBool("mana_unlimited_purchased", !hasEnd);
        load(R"(<Widget xml="/shop/packs.xml"/>)");
        for (const char* pack :
             {"inapp1", "inapp2", "inapp3", "inapp4", "inapp5", "inapp6", "inapp7", "inappStarterKit"})
            EXPECT_EQ(find<Widget>(pack)->findChild("buy_btn")->isVisible(), hasEnd) << pack;
    }
}
