/*
 * Checks the plain value class first, then the two widgets that draw it. The straight bar is
 * tested by the rectangles of its two pictures in each direction, the round one by asking which
 * points its drawn slices cover.
 */
#include "core/JEvent.h"
#include "ui/TestScreen.h"
#include "ui/widgets/ProgressBarWidget.h"
#include "ui/widgets/RadialProgressBarWidget.h"

TEST(ProgressBar, valuesStayBetweenTheirLimits)
{
    ProgressBar bar;
    bar.setMax(10);
    bar.setValue(20);
    EXPECT_EQ(bar.getPercent(), 100);
    bar.setValue(2.5);
    EXPECT_EQ(bar.getPercent(), 25);
    // A maximum below the minimum takes the minimum with it, and the value follows, which leaves
    // an empty range.
    bar.setMax(-1);
    EXPECT_EQ(bar.getMin(), -1);
    EXPECT_EQ(bar.getValue(), -1);
    EXPECT_EQ(bar.getPercent(), 0);
}

class ProgressBars : public TestScreen
{
};

TEST_F(ProgressBars, cutTheirPicturesAtTheValue)
{
    const struct
    {
        const char* direction;
        // A quarter of 84 is 21 and of 46 is 11.5. Filling towards the west keeps the right end,
        // so the bar starts at 10 + 84 - 21 = 73; towards the north it keeps the bottom, from 46 -
        // 11.5 = 34.5.
        ofRectangle bar, rest;    // of pictures of 84 x 46 at (10, 0)
    } cases[] = {
        {"East", {10, 0, 21, 46}, {31, 0, 63, 46}},
        {"w", {73, 0, 21, 46}, {10, 0, 63, 46}},
        {"N", {10, 34.5, 84, 11.5}, {10, 0, 84, 34.5}},
        {"S", {10, 0, 84, 11.5}, {10, 11.5, 84, 34.5}},
    };
    for (const auto& [direction, filled, rest] : cases)
    {
        load(R"(<Widget><ProgressBarWidget name="p" event="event_test"><Properties><Property key="dir">)" +
             std::string(direction) + R"(</Property><Property key="val">0</Property></Properties>
            <Image name="bar" x="10" image="/interface/switch_on.png"/>
            <Image name="bkg" x="10" image="/interface/switch_off.png"/></ProgressBarWidget></Widget>)");
        sendJsonEvent("event_test", nullptr, R"({"min": 0, "max": 10, "val": 2.5})");
        const auto *bar = find<JImage>("bar"), *background = find<JImage>("bkg");
        EXPECT_EQ(bar->getRect(), filled) << direction;
        EXPECT_EQ(background->getRect(), rest) << direction;
        // The cut within the picture is counted from the picture's own edge, without the widget's
        // offset of 10.
        EXPECT_EQ(bar->getImageRef().rect.x, filled.x - 10) << direction;
        EXPECT_EQ(bar->getImageRef().rect.height, filled.height) << direction;

        find<ProgressBarWidget>("p")->restoreImages();
        EXPECT_EQ(bar->getRect(), (ofRectangle{10, 0, 84, 46})) << direction;
    }
}

TEST_F(ProgressBars, canBeAPieThatGrowsClockwise)
{
    load(R"(<Widget><RadialProgressBarWidget name="p" image="/effects/white.png" width="100" height="100"/></Widget>)");
    // A quarter covers the sector from the top to the right of the centre (50, 50), with radius
    // 50. The points left of the centre and below it must stay free.
    find<RadialProgressBarWidget>("p")->setValue(0.25);
    const std::vector<Drawn> slices = listDrawn();
    const auto isCovered = [&](float x, float y)
    { return std::ranges::any_of(slices, [&](const Drawn& slice) { return slice.place.inside(x, y); }); };
    EXPECT_TRUE(isCovered(60, 30));
    EXPECT_TRUE(isCovered(90, 45));
    EXPECT_FALSE(isCovered(45, 30));
    EXPECT_FALSE(isCovered(60, 55));
    EXPECT_FALSE(isCovered(97, 5)) << "outside the circle";
}
