/*
 * Tests the gallery and its control in a small layout shown on fake screens. The constructor
 * registers the types and a click counter and opens the row; the tests then drive it by touches,
 * wheel and button clicks, let frames pass, and read where the items stand. Since movement is
 * spread over frames, a test that checks where the row comes to rest first runs 200 or 300 of
 * them.
 */
#include "screens/RegisterScreens.h"
#include "screens/menus/GalleryControl.h"
#include "screens/menus/GalleryWidget.h"
#include "ui/FakeScreens.h"
#include "ui/RegisterUi.h"

#include <gtest/gtest.h>

// Five buttons of 100 x 100, 200 apart, the first in the middle of the screen at (683, 300).
class Gallery : public testing::Test, public FakeScreens
{
protected:
    Gallery()
    {
        registerUiTypes();
        registerScreenTypes();
        getCommandHandlerRegistry()[""] = &clicks;
        // With the stored version equal to the device's, willAppear() has no reason to scroll to
        // the front.
        config.setString("config_gallery_version", device.getVersion());
        open();
    }
    ~Gallery() override { unregisterCommandHandler("", &clicks); }

    void open(const std::string& items = item + item + item + item + item)
    {
        write("arrow.xml", "<Widget width='40' height='40'/>");
        write("dot.xml", "<Widget width='10' height='10'><Widget name='on'/><Widget name='off'/></Widget>");
        const std::string file = "gallery" + std::to_string(++opened);
        show(file, "<Layout><Widget name='menu' width='1366' height='768'>"
                   "<GalleryWidget name='gallery' y='100' width='1366' height='400' base_dist='200'>" +
                       items +
                       "</GalleryWidget><GalleryControl name='pages' y='600' scroll='../gallery' prev='arrow.xml' "
                       "dot='dot.xml' next='arrow.xml' offset='5'/></Widget></Layout>");
        gallery = getCurrentLayout()->findChildOf<GalleryWidget>("gallery");
        pages = getCurrentLayout()->findChildOf<GalleryControl>("pages");
        frames(2);
    }
    void drag(float from, float to, float y = 300)
    {
        touchDown({from, y});
        const int steps = 10;
        for (int i = 1; i <= steps; ++i)
        {
            getCurrentLayout()->touchMoved({from + (to - from) * i / steps, y});
            frame();
        }
        // Without a still frame the speed of the last step would remain: a drag of 250 leaves 25
        // units for its frame. A frame without movement makes followDrag() set 0.
        frames(3);    // held still: nothing flies on
        touchUp({to, y});
    }
    float getX(int index) const
    {
        const Widget* shown = gallery->getChildren()[index];
        return shown->getRect().x + shown->getRect().width / 2;
    }

    static inline const std::string item = "<Button width='100' height='100'><Click cmd='chosen'/></Button>";
    struct Clicks : CommandHandler
    {
        // The count is at least 1 after the increment, so the result is true.
        bool handleCommand(const std::string&, const std::vector<std::string>&) override { return ++count; }
        int count = 0;
    } clicks;
    int opened = 0;
    GalleryWidget* gallery = nullptr;
    GalleryControl* pages = nullptr;
};

TEST_F(Gallery, itemsShrinkAndFadeWithTheirDistanceFromTheMiddle)
{
    EXPECT_EQ(getX(0), 683);
    EXPECT_EQ(getX(1), 883);
    // Above 1, so that the full-sized first item also passes the strict comparison.
    float former = 1.01f;
    for (const Widget* shown : gallery->getChildren())
    {
        EXPECT_LT(shown->transform.getScale().x, former);
        former = shown->transform.getScale().x;
        EXPECT_NEAR(shown->getAlpha(), former, 0.01);
    }
}

TEST_F(Gallery, restsOnTheItemNearestToWhereItIsLetGo)
{
    const struct
    {
        float distance;
        int item;
    } cases[] = {{-90, 0}, {-250, 1}, {-320, 3}, {380, 1}, {900, 0}, {-3000, 4}};
    // Each drag starts where the last one came to rest, so the order of the cases matters: from
    // item 1 at -200, a drag of -320 leads to -520, which is 2.6 items along and rests on 3.
    for (const auto& [distance, nearest] : cases)
    {
        drag(683, 683 + distance);
        frames(200);
        EXPECT_EQ(gallery->getSelectedIndex(), nearest) << distance;
        EXPECT_NEAR(getX(nearest), 683, 1);
    }
    EXPECT_EQ(clicks.count, 0) << "a drag is no click";
}

TEST_F(Gallery, comesToRestWhenAnotherWindowEndsItsDrag)
{
    touchDown({683, 300});
    touchMoved({383, 300});
    // At -300 the row stands halfway between items 1 and 2. If the drag were still under way
    // afterwards, update() would go on following it and never pull an item to the middle.
    onPause();
    onResume();
    frames(200);
    EXPECT_NEAR(getX(gallery->getSelectedIndex()), 683, 1);
}

TEST_F(Gallery, aTapBringsAnItemToTheMiddleAndOnlyThereReachesIt)
{
    // 883 is the place of item 1, which is not in front, so its button must not get the click.
    click({883, 300});
    EXPECT_EQ(clicks.count, 0);
    frames(200);
    EXPECT_EQ(gallery->getSelectedIndex(), 1);
    click({683, 300});
    EXPECT_EQ(clicks.count, 1);
}

TEST_F(Gallery, theWheelStopsAtTheEnds)
{
    pointer = {683, 300};
    getCurrentLayout()->mouseScrolled({0, -120});    // away from the player: there is nothing before the first item
    frame();
    EXPECT_EQ(getX(0), 683);
    // Thirty turns are more than the row's 800 units need; what shoots past the end is pulled back
    // in the frames that follow.
    for (int i = 0; i < 30; ++i)
    {
        getCurrentLayout()->mouseScrolled({0, 120});
        frames(5);
    }
    frames(300);
    EXPECT_EQ(gallery->getSelectedIndex(), 4);
    EXPECT_NEAR(getX(4), 683, 1);
}

TEST_F(Gallery, opensWhereItWasLeftAndAtTheFrontAfterAnUpdate)
{
    gallery->scrollNext();
    frames(200);
    const std::string key = gallery->getPath() + "selectedElement";
    gallery->willDisappear();
    gallery->didDisappear();
    EXPECT_EQ(config.getSignedInt(key), 1);
    gallery->willAppear();
    EXPECT_EQ(getX(1), 683);

    config.setString("config_gallery_version", "an older one");
    gallery->willAppear();
    // The changed version has started an animation to the front, which hasn't moved the row yet.
    EXPECT_EQ(getX(1), 683);
    frames(200);
    EXPECT_NEAR(getX(0), 683, 1);
    EXPECT_EQ(config.getString("config_gallery_version"), device.getVersion());
}

TEST_F(Gallery, itsPagesAreTurnedBelowIt)
{
    const auto getLitDots = [&]
    {
        std::string lit;
        for (int i = 0; i < gallery->getItemCount(); ++i)
            lit += pages->findChild("dot_" + std::to_string(i))->findChild("on")->isVisible() ? '*' : '.';
        return lit;
    };
    // Each dot brings its own gap: 40 + 5 for the first button, 5 * (10 + 5) for the dots and 40
    // for the last button make 160.
    EXPECT_EQ(pages->getBounds().width, 40 + 5 * 15 + 5 + 40);
    EXPECT_EQ(getLitDots(), "*....");
    pages->findChildOf<JButton>("next")->click();
    frames(200);
    EXPECT_EQ(getLitDots(), ".*...");
    pages->findChildOf<JButton>("prev")->click();
    frames(200);
    EXPECT_EQ(getLitDots(), "*....");
}

TEST_F(Gallery, mayBeEmpty)
{
    open("");
    EXPECT_EQ(gallery->getSelectedIndex(), -1);
    drag(683, 100);
    getCurrentLayout()->mouseScrolled({0, 120});
    frames(10);
    EXPECT_EQ(gallery->getItemCount(), 0);
}
