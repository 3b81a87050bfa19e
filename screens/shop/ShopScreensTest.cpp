#include "playfield/RegisterPlayfield.h"
#include "screens/RegisterScreens.h"
#include "screens/shop/LayoutShop.h"
#include "shop/ShopScreen.h"

class Shop : public ShopScreen
{
protected:
    Shop()
    {
        registerPlayfieldTypes();
        registerScreenTypes();
    }
    void open()
    {
        root = std::make_unique<LayoutShop>();
        root->loadXmlFile("shop/shop.xml");
        root->willAppear();
        root->didAppear();
        update(16);
    }
    void close()
    {
        root->willDisappear();
        root->didDisappear();
    }
};

TEST_F(Shop, tellsOfLowerPricesOnce)
{
    config.setString("price_shop_discounts", R"({"hint3": -25, "dotted": -10})");
    for (const size_t told : {1, 1})
    {
        open();
        EXPECT_EQ(messages.size(), told);
        close();
    }
    config.setString("price_shop_discounts", "");
    open();
    close();
    config.setString("price_shop_discounts", R"({"hint3": -25})");
    open();
    EXPECT_EQ(messages.size(), 2u) << "the next ones are news again";
}

TEST_F(Shop, whatWorksByItselfFliesToItsPlaceAndBack)
{
    config.setInt("price_shop_dotted", 40);
    setMana(40);
    open();
    auto* const picture = find<Widget>("scroll_field")->findChild("dotted")->findChildOf<JImage>("anim_icon");
    const ofPoint start = picture->getPosition();
    find<Widget>("scroll_field")->findChild("dotted")->findChildOf<JButton>("buy")->click();
    box.answer(JMessageBox::LeftButton);
    update(100, 5);
    EXPECT_LT(picture->getPosition().y, start.y - 100);
    update(100, 20);
    EXPECT_EQ(picture->getPosition(), start);
    EXPECT_TRUE(find<Widget>("status_bar")->findChild("dotted")->findChild("icon_on")->isVisible());
}
