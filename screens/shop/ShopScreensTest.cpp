/*
 * Runs whole visits to the shop: a test sets prices and mana, opens the screen, buys goods or
 * sends events, advances the time and then checks messages, picture positions or label texts. Two
 * tests load a small layout of their own instead, for the toolbar button and the frame count.
 * Settings and the goods outlive a visit within a test, and the checks on repeated visits depend
 * on that.
 */
#include "game/RegisterGame.h"
#include "game/state/GameFlow.h"
#include "playfield/RegisterPlayfield.h"
#include "screens/RegisterScreens.h"
#include "screens/shop/LayoutShop.h"
#include "shop/ShopScreenFixture.h"
#include "ui/widgets/Label.h"

class Shop : public ShopScreenFixture
{
protected:
    Shop()
    {
        registerPlayfieldTypes();
        registerScreenTypes();
    }
    // Each visit gets a new LayoutShop, so whatever carries over from the last visit is kept
    // outside the screen. The short update at the end gives the screen a first frame before a test
    // looks at it.
    void open()
    {
        root = std::make_unique<LayoutShop>();
        root->loadXmlFile("shop/shop.xml");
        root->willAppear();
        root->didAppear();
        update(16);
    }
    // The screen stays in root afterwards, so a test can make the same one appear again without
    // loading it.
    void close()
    {
        root->willDisappear();
        root->didDisappear();
    }
    JImage* getPicture(const std::string& good)
    {
        return find<Widget>("scroll_field")->findChild(good)->findChildOf<JImage>("anim_icon");
    }
    // The click leaves a question open, and the left button of the box answers it. A price and
    // enough mana have to be set before.
    void buy(const std::string& good)
    {
        find<Widget>("scroll_field")->findChild(good)->findChildOf<JButton>("buy")->click();
        box.answer(JMessageBox::LeftButton);
    }
};

TEST_F(Shop, tellsOfLowerPricesOnce)
{
    config.setInt("price_shop_hint3", 40);
    config.setString("price_shop_discounts", R"({"hint3": -25, "dotted": -10})");
    // The messages add up over the visits: the first tells of the discounts, the second adds none,
    // so the count is 1 both times.
    for (const size_t told : {1, 1})
    {
        open();
        EXPECT_EQ(messages.size(), told);
        close();
    }
    // A visit without discounts lies between, after which the same -25 for hint3 is told again and
    // the count goes from 1 to 2.
    config.setString("price_shop_discounts", "");
    open();
    close();
    config.setString("price_shop_discounts", R"({"hint3": -25})");
    open();
    EXPECT_EQ(messages.size(), 2u) << "the next ones are news again";
    close();

    config.setString("price_shop_discounts", "");
    open();
    close();
    // The first event brings the third message. The second visit sends the same event, and the
    // count has to stay at 3.
    for (int visit = 0; visit < 2; ++visit)
    {
        open();
        sendTextEvent("e_shop_discount", nullptr, "hint3");    // an offer has begun by itself
        EXPECT_EQ(messages.size(), 3u);
        close();
    }
}

TEST_F(Shop, whatWorksByItselfFliesToItsPlaceAndBack)
{
    config.setInt("price_shop_dotted", 40);
    config.setInt("price_shop_gray", 40);
    setMana(200);
    open();
    JImage *const dotted = getPicture("dotted"), *const gray = getPicture("gray");
    // Both places are copied before anything is bought, since the pictures move afterwards.
    const ofRectangle home = dotted->getRect(), grayHome = gray->getRect();
    buy("dotted");
    update(100, 3);
    // The y axis points down, so a smaller y means that the picture has risen by more than 50.
    EXPECT_LT(dotted->getPosition().y, home.y - 50);

    // The next one waits for it. Who leaves meanwhile finds both in their places.
    buy("gray");
    update(100, 2);
    EXPECT_EQ(gray->getRect(), grayHome);
    update(100, 14);
    EXPECT_EQ(dotted->getRect(), home);
    EXPECT_LT(gray->getPosition().y, grayHome.y - 50);
    EXPECT_TRUE(find<Widget>("status_bar")->findChild("dotted")->findChild("icon_on")->isVisible());
    close();
    // The same screen appears again without a new load, so the pointer is still good, and the
    // picture has to be home although its flight was cut short.
    root->willAppear();
    update(16);
    EXPECT_EQ(gray->getRect(), grayHome);
}

TEST_F(Shop, lightFliesToItsGaugeAndFillsIt)
{
    struct LightDevice : GameFiles
    {
        using GameFiles::GameFiles;
        int getGameType() const override { return F2pGame; }
    } lightDevice(device);
    registerGameTypes();
    GameFlow flow;
    flow.init();
    config.setInt("initgame_params_light_power", 40);
    flow.lightDisplay.start();
    config.setInt("price_shop_light1", 20);
    setMana(200);
    open();
    const ofRectangle home = getPicture("light1")->getRect();
    buy("light1");
    update(100, 3);
    EXPECT_LT(getPicture("light1")->getPosition().y, home.y - 50);
    update(100, 14);
    // The game flow gets its own update first, then the screen gets one, and only then is the
    // label read.
    flow.update(5000);
    update(16);
    EXPECT_EQ(find<Label>("pentagram_stat")->getText(), "10/10");
    close();
}

TEST_F(Shop, theButtonInTheMenuShowsTheManaOfWhoeverPlays)
{
    setMana(130);
    load(R"(<Widget><ShopToolbarButton xml="/shop/shop_button.xml"/></Widget>)");
    const Label& mana = *find<Label>("price_text");
    EXPECT_EQ(mana.getText(), "130");
    // The button reads the amount again when the event comes, which turns 130 into 100.
    config.setInt("initgame_params_mana", 100);    // as the next player's settings say
    sendEvent("e_change_active_user");
    EXPECT_EQ(mana.getText(), "100");
}

TEST_F(Shop, countsWhatFramesWouldMarkOnTheTableWhereverThePlayerComesFrom)
{
    registerGameTypes();
    GameFlow flow;
    flow.init();
    // The widget is loaded anew for each question, so its text comes from the present state of the
    // games.
    const auto tellCount = [this]
    {
        load(R"(<Widget><FrameCount name="count" frames="gray" text="SHOP_FOR_A_DAY"/></Widget>)");
        return find<Label>("count")->getText();
    };
    const std::string atFirst = tellCount();
    flow.setCurrentGame("main_game_1");
    Game& game = *flow.getCurrentGame();
    for (const auto& [name, element] : game.getAvailableElements())
        game.openElement(name);
    // The game is read back from its save, so the count also has to hold for elements that were
    // opened earlier.
    game.save();
    game.reset(Game::LoadSave);
    const std::string whilePlaying = tellCount();
    EXPECT_NE(whilePlaying, atFirst);
    flow.setCurrentGame("rozevorez");
    EXPECT_EQ(tellCount(), whilePlaying) << "a little game shows no frames";
    flow.applyKidsSafeOption();    // no game is current, as after the start
    EXPECT_EQ(tellCount(), whilePlaying);
}
