/*
 * Checks the teaser widgets by loading them from short XML texts, letting a given number of
 * milliseconds pass and comparing places, alpha and visibility. The fixture registers the widget
 * types and loads the element images before a test builds its widgets. The expected places rest on
 * icons 120 wide, and `width` is that of the test screen.
 */
#include "game/ElementImagesManager2.h"
#include "progression/RegisterProgression.h"
#include "progression/teasers/BlinkFullScreen.h"
#include "progression/teasers/TeaserElements.h"
#include "progression/teasers/TeaserTexts.h"
#include "ui/TestScreen.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
class TeaserWidgets : public TestScreen
{
protected:
    TeaserWidgets()
    {
        registerProgressionTypes();
        // Has to exist before a test loads widgets, as they take their size from it while loading.
        elementImages.emplace();
        elementImages->loadStyles();
        elementImages->load(getImagePath("elements/elements.xml", 0), {{"Fire", {}}});
    }
    ~TeaserWidgets() override
    {
        // The widgets go first, so none of them outlives the images manager.
        root.reset();
        elementImages.reset();
    }

    // Rounded, since the places are sums of float steps. They come in the order of the children,
    // and an image that is falling still counts.
    static std::vector<int> placesIn(const Widget& row)
    {
        std::vector<int> places;
        for (const Widget* child : row.getChildren())
            places.push_back(static_cast<int>(std::lround(child->getPosition().x)));
        return places;
    }

    std::optional<ElementImagesManager2> elementImages;
};
}

TEST_F(TeaserWidgets, aFlashFadesAndHidesByItself)
{
    load("<Widget><BlinkFullScreen name='long' time='1'/><BlinkFullScreen name='none'/></Widget>");
    Widget& flash = *find<Widget>("long");
    EXPECT_FALSE(flash.isVisible());
    // The second round shows the flash again while it is half faded, and it has to start from full
    // white once more.
    for (int i = 0; i < 2; ++i)
    {
        flash.setVisible(true);
        EXPECT_EQ(listDrawn().at(0).color, 0xFFFFFFFF);
        EXPECT_EQ(listDrawn().at(0).place, (ofRectangle{0, 0, width, height}));
        update(500);
        // The top byte is the alpha: half of the one second leaves about 127 of 255.
        EXPECT_NEAR(listDrawn().at(0).color >> 24, 127, 2);
    }
    update(500);
    EXPECT_FALSE(flash.isVisible());

    find<Widget>("none")->setVisible(true);    // over at once
    EXPECT_FALSE(find<Widget>("none")->isVisible());
}

TEST_F(TeaserWidgets, aLineComesInWhenItChanges)
{
    load("<Widget><TeaserTextFromLeft name='slides' x='200' width='300' height='30' move_time='0.5' amp='8' speed='1'/>"
         "<TeaserTextAlpha name='fades' x='200' width='300' height='30' duration='2' from='0.2' amp='0' speed='0'/>"
         "<TeaserTextAlpha name='appears' width='300' height='30'/></Widget>");
    auto* slides = find<Label>("slides");
    slides->setText(false, "A");
    // The slide starts a whole screen width to the left of its place.
    EXPECT_NEAR(slides->getPosition().x, 200 - width, 0.1f);
    update(250);
    // Halfway in time, 1 - cos(45 degrees) = 0.2929 of the way is left.
    EXPECT_NEAR(slides->getPosition().x, 200 - 0.2929f * width, 0.1f);
    update(250);
    EXPECT_NEAR(slides->getPosition().x, 200, 0.1f);
    update(500);
    // Half a second after arrival the sine is at its top, so the full amplitude of 8 is added to
    // 200.
    EXPECT_NEAR(slides->getPosition().x, 208, 0.1f);

    auto* fades = find<Label>("fades");
    // A second has passed since loading, yet the fade starts at its beginning because the new text
    // resets the clock.
    fades->setText(false, "A");
    EXPECT_NEAR(fades->getAlpha(), 0.2f, 0.01f);
    update(1000);
    // Half of the two seconds: 0.2 + 0.8 * 0.5 = 0.6.
    EXPECT_NEAR(fades->getAlpha(), 0.6f, 0.01f);
    update(1000);
    EXPECT_EQ(fades->getAlpha(), 1);
    fades->setText(false, "B");
    EXPECT_NEAR(fades->getAlpha(), 0.2f, 0.01f);

    // Without a duration the text is fully there as soon as it is set, before any further update.
    find<Label>("appears")->setText(false, "A");
    EXPECT_EQ(find<Label>("appears")->getAlpha(), 1);
}

TEST_F(TeaserWidgets, aRowOfElementsClosesUpWhenOneDrops)
{
    load("<Widget><FloatingElements name='row' handler='row' elements='Fire,Fire,Fire' width='600' height='400' "
         "drop_time='0.5'/><FloatingElements name='hasty' elements='Fire' width='600' height='400' drop_time='0'/>"
         "<FloatingElements name='empty' width='600' height='400'/></Widget>");
    Widget& row = *find<Widget>("row");
    EXPECT_THAT(placesIn(row), ElementsAre(120, 240, 360));
    update(250);
    // A quarter of a second at the default speed of 2 reaches the top of the swing, with the
    // default amplitude of 7.
    EXPECT_NEAR(row.getChildren()[0]->getPosition().y, 7, 0.1f);
    EXPECT_NEAR(row.getChildren()[1]->getPosition().y, 0, 0.1f);    // a quarter behind

    EXPECT_TRUE(dispatchCommand({"drop", {}, "row"}));
    EXPECT_FALSE(dispatchCommand({"jump", {}, "row"}));
    update(250);
    EXPECT_NEAR(row.getChildren()[0]->getAlpha(), 0.5f, 0.01f);
    // The falling image keeps its x of 120 and is still the first child. The other two have moved
    // by 120 * 0.25 = 30.
    EXPECT_THAT(placesIn(row), ElementsAre(120, 210, 330));
    update(250);
    // The fall is over after 500 ms and its image is gone, while the others have reached the
    // middle: (600 - 240) / 2 = 180.
    EXPECT_THAT(placesIn(row), ElementsAre(180, 300));
    update(16, 20);
    // Once closed up, the row must not creep on to the left.
    EXPECT_THAT(placesIn(row), ElementsAre(180, 300));

    EXPECT_TRUE(find<FloatingElements>("hasty")->handleCommand("drop", {}));
    // With a drop time of zero even an update without time ends the fall.
    update(0);
    EXPECT_THAT(placesIn(*find<Widget>("hasty")), ElementsAre());
    EXPECT_FALSE(find<FloatingElements>("hasty")->handleCommand("drop", {}));
    EXPECT_FALSE(find<FloatingElements>("empty")->handleCommand("drop", {}));
}

TEST_F(TeaserWidgets, elementsCrossTheScreenOneAfterAnother)
{
    load("<Widget><FlyingElements name='flock' elements='Fire,Fire' time='4'/><ElementImage name='one' element='Fire'/>"
         "</Widget>");
    EXPECT_EQ(find<TeaserElementImage>("one")->getElementName(), "Fire");

    Widget& flock = *find<Widget>("flock");
    // The first waits two image widths outside the screen, and the second a screen width behind
    // it.
    EXPECT_THAT(placesIn(flock), ElementsAre(-240, -240 - width));
    flock.setVisible(false);
    update(1000);
    // Hidden elements must not use up flight time, so the second that follows counts as the first
    // of four.
    EXPECT_THAT(placesIn(flock), ElementsAre(-240, -240 - width));
    flock.setVisible(true);
    update(1000);
    // A quarter of the time leads to the second of five path points: -240 + width + 60 for the
    // first element.
    EXPECT_THAT(placesIn(flock), ElementsAre(width - 180, -180));
    update(9000);
    EXPECT_GT(placesIn(flock)[1], width);
}
