/*
 * Plays the player in the shop: the item tests set prices and mana, load one item, press its
 * buttons, answer the confirm box and compare mana, goods and what is shown. Pressing "buy" or
 * "sell" only asks; mana and goods move with the answer, so a test can change the account in
 * between. The last test needs no item and checks how a ShopShelf places its cards.
 */
#include "shop/items/ShopItem.h"
#include "core/TestServices.h"
#include "shop/ShopScreenFixture.h"
#include "ui/widgets/Label.h"

class ShopItems : public ShopScreenFixture
{
protected:
    void loadItem(const std::string& good, const std::string& attributes = "")
    {
        // The extra attributes are pasted into the opening tag as they stand, since the raw string
        // after them begins with its closing bracket.
        load("<Widget><ShopItem name=\"item\" commodity=\"" + good +
             "\" buy_message=\"SHOP_BUY_MESSAGE\" sell_message=\"SHOP_SELL_MESSAGE\" " + attributes +
             R"(><Button name="buy" width="9" height="9"/><Button name="sell" width="9" height="9"/>
             <Button name="disabled" width="9" height="9"/><Button name="timer" width="9" height="9"/>
             <Widget width="90" height="9"><Widget name="picture" width="9" height="9" anchor="C"/><Text name="price"/>
             <Widget name="discount" width="50" height="9" anchor="C"><Text name="d_price"/><Text name="d_old_price"/>
             </Widget></Widget></ShopItem></Widget>)");
    }
    std::string getButton()
    {
        // The names of all visible buttons are joined, so two at once give "buysell" and match no
        // expected name.
        std::string shown;
        for (const char* name : {"buy", "sell", "disabled", "timer"})
            shown += find<JButton>(name)->isVisible() ? name : "";
        return shown;
    }
};

TEST_F(ShopItems, areBoughtForWhatTheyCost)
{
    config.setInt("price_shop_hint3", 40);
    setMana(100);
    const uint32_t before = good("hint3").getAmount();
    loadItem("hint3");
    // The refusal comes first: were it taken for a purchase, 20 mana would be left instead of 60.
    for (const int answer : {JMessageBox::RightButton, JMessageBox::LeftButton})
    {
        press("buy");
        EXPECT_EQ(box.getPrice(), "40");
        box.answer(answer);
    }
    EXPECT_EQ(getMana(), 60u);
    EXPECT_EQ(good("hint3").getAmount(), before + 1);

    press("buy");
    // 30 of the 60 mana remain, less than the price of 40, so the yes that follows must change
    // nothing.
    good("mana").spend(30);    // gone while the player was thinking
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(getMana(), 30u);
    EXPECT_EQ(good("hint3").getAmount(), before + 1);
    update(16);
    EXPECT_EQ(getButton(), "disabled");
}

TEST_F(ShopItems, areOnSaleToWhoeverHasThePriceThatTheyShow)
{
    config.setInt("price_shop_light1", 20);
    config.setInt("initgame_params_light_power", 50);    // so half the oil is enough
    // Half of 20 is 10, and both sides of that limit are tried.
    for (const auto& [mana, button] : {std::pair(10, "buy"), std::pair(9, "disabled")})
    {
        setMana(mana);
        loadItem("light1");
        EXPECT_EQ(find<Label>("price")->getText(), "10");
        EXPECT_EQ(getButton(), button);
    }
    openBank();
    const struct : TextSource
    {
        // Each key yields the same pattern, so the message shows just the gap: 10 - 9 = 1.
        std::string getString(const std::string&, bool) const override { return "%d are missing"; }
    } format;
    press("disabled");
    EXPECT_EQ(messages.back(), "1 are missing");
}

TEST_F(ShopItems, thatAreAtWorkCanBeGivenBackOnce)
{
    config.setInt("price_shop_dotted", 40);
    setMana(40);
    loadItem("dotted", "qty=\"0\"");
    press("buy");
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(getButton(), "sell");
    EXPECT_EQ(getMana(), 0u);

    press("sell");
    box.answer(JMessageBox::LeftButton);
    EXPECT_NEAR(getMana(), 20, 1);
    EXPECT_EQ(good("dotted").getAmount(), 0u);

    setMana(40);
    press("buy");
    box.answer(JMessageBox::LeftButton);
    setMana(40);
    press("sell");
    // A refund for the used up good would lift the mana from 40 to about 60.
    good("dotted").spend(1);    // their time is up before the player has made up their mind
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(getMana(), 40u);
}

TEST_F(ShopItems, costLessButNeverLessThanNothing)
{
    config.setInt("price_shop_hint3", 1000);
    setMana(5000);
    // -30 per cent takes 300 from 1000 and -250 stops at 0, while a positive number or an entry
    // for another good leaves the price alone.
    const struct
    {
        const char* discounts;
        const char* price;
        const char* oldPrice;
    } cases[] = {{R"({"hint3": -30})", "700", "1000"},
                 {R"({"hint3": -250})", "0", "1000"},
                 {R"({"hint3": 20})", "1000", ""},
                 {R"({"hint1": -30})", "1000", ""}};
    for (const auto& [discounts, price, oldPrice] : cases)
    {
        config.setString("price_shop_discounts", discounts);
        loadItem("hint3");
        // An empty text begins with its terminating zero, which reads as false.
        const bool isCheaper = *oldPrice;
        EXPECT_EQ(find<Widget>("discount")->isVisible(), isCheaper) << discounts;
        EXPECT_EQ(find<Label>(isCheaper ? "d_price" : "price")->getText(), price) << discounts;
        EXPECT_EQ(find<Label>("d_old_price")->getText(), oldPrice) << discounts;
    }

    config.setString("price_shop_discounts", R"({"hint3": -50})");    // an offer begins while the player looks
    sendEvent("e_update_inapp_widget");
    root->update(0);
    EXPECT_EQ(find<Label>("d_price")->getText(), "500");
    root->update(0);
    EXPECT_EQ(find<Widget>("discount")->getPosition().x, find<Widget>("picture")->getPosition().x + 9);
}

TEST_F(ShopItems, standSideBySideWithoutGaps)
{
    load(R"(<Widget><ShopShelf name="shelf" width="210" height="500" item_width="100" spring="10,20">
        <Widget name="a" height="50"><Widget/></Widget><Widget name="kit" height="50"><Widget name="card"/></Widget>
        <Widget name="b" height="50"/><Widget name="later" height="50" visible="0"/><Widget name="c" height="50"/>
        </ShopShelf></Widget>)");
    const auto placeOf = [this](const char* card) { return find<Widget>(card)->getPosition(); };
    // The second card ends at 110 + 100 = 210, exactly the shelf's width, and still fits. The next
    // row starts at 50 + 20 = 70.
    EXPECT_EQ(placeOf("kit"), (ofPoint{110, 0, 0}));
    EXPECT_EQ(placeOf("b"), (ofPoint{0, 70, 0}));
    EXPECT_EQ(placeOf("c"), (ofPoint{110, 70, 0}));

    // The kit itself stays visible, but without a visible child it counts as not on offer, and b
    // takes its place.
    find<Widget>("card")->setVisible(false);    // the kit has been sold
    sendEvent("event_scrollview_content_changed");
    root->update(0);
    EXPECT_EQ(placeOf("b"), (ofPoint{110, 0, 0}));
    EXPECT_EQ(placeOf("c"), (ofPoint{0, 70, 0}));
}
