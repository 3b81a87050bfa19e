#include "ui/FakeScreens.h"
#include "ui/widgets/JButton.h"

#include <gtest/gtest.h>

TEST(PressGate, letsAHastyHandPressOnlyWhatIsThereForIt)
{
    FakeScreens screens;
    registerFactory<JButton>("Button");
    struct Counter : JButtonDelegate
    {
        void buttonClicked(JButton*) override { ++clicks; }
        int clicks = 0;
    } counter;
    screens
        .show("Menu", R"(<Layout><Button name="once" width="50" height="50"/>
        <Button name="arrow" x="100" width="50" height="50"><Properties><Property key="press_again">1</Property></Properties>
        </Button></Layout>)")
        ->setButtonDelegate(&counter, true);

    const struct
    {
        ofPoint first, second;
        double msBetween;
        int clicks;
    } cases[] = {
        {{25, 25}, {30, 25}, 100, 1},   {{25, 25}, {25, 25}, 650, 1},
        {{25, 25}, {25, 25}, 750, 2},   {{25, 25}, {125, 25}, 100, 2},    // another one, on purpose
        {{125, 25}, {125, 25}, 100, 2},                                   // it is there to be pressed again
        {{75, 25}, {75, 25}, 100, 0},
    };
    for (const auto& [first, second, msBetween, clicks] : cases)
    {
        counter.clicks = 0;
        screens.frame(1000);
        screens.click(first);
        screens.frame(msBetween);
        screens.click(second);
        EXPECT_EQ(counter.clicks, clicks) << first.x << " and " << second.x << " after " << msBetween;
    }
}
