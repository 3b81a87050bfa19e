#include "planet/view/PlanetControl.h"
#include "framework/ScreenMetrics.h"
#include "planet/screen/PlanetTutorial.h"
#include "planet/view/PlanetFling.h"

#include <gtest/gtest.h>

namespace
{
// A planet of 800 units in a screen of 1024 x 768.
struct PlanetControlTest : testing::Test
{
    PlanetControlTest()
    {
        metrics.designWidth = 1024;
        metrics.designHeight = 768;
        screen.setRect({0, 0, 1024, 768});
        planet.setRect({0, 0, 800, 800});
        screen.addChild(&planet);
        control.bind(&planet);
    }
    ~PlanetControlTest() override { screen.removeChild(&planet); }
    void run(double milliseconds, double frame = 10)
    {
        for (; milliseconds > 0; milliseconds -= frame)
            control.update(frame);
    }
    float getScale() const { return planet.transform.getScale().x; }
    float getRotation() const { return planet.transform.getRotation(); }

    ScreenMetrics metrics;
    Widget screen;
    PlanetWidget planet;
    PlanetControl control;
};
}

TEST_F(PlanetControlTest, staysNearTheMiddle)
{
    EXPECT_EQ(control.getCentre(), (ofPoint{512, 384, 0}));
    control.getMover().moveBy({600, 0, 0}, 0);
    control.getMover().settle(0);
    control.update(0);
    EXPECT_NEAR(control.getCentre().x, 512 + 544, 0.01);
    control.getMover().centre(1);
    run(500);
    EXPECT_NEAR(control.getCentre().x, 512 + 272, 1);
    run(500);
    EXPECT_EQ(control.getCentre(), (ofPoint{512, 384, 0}));
}

TEST_F(PlanetControlTest, zoomsBetweenTheWholeAndACloseView)
{
    control.getScaler().setLevel(1000, 1.6f);
    run(500);
    EXPECT_NEAR(getScale(), 1.375, 0.001);
    EXPECT_NEAR(control.getScaler().getLevel(), 0.5, 0.001);
    run(500);
    EXPECT_FLOAT_EQ(getScale(), 1.75f);
    run(100);
    EXPECT_FALSE(control.isActive());
    control.getScaler().setLevel(0, -1);
    EXPECT_FLOAT_EQ(getScale(), 0.75f);
}

TEST_F(PlanetControlTest, turnsTheShortWayOrSwingsOn)
{
    control.getRotate().rotateTo(10, 0, false);
    control.getRotate().rotateTo(350, 1000, false);
    run(500);
    EXPECT_NEAR(std::fmod(getRotation() + 180, 360), 180, 0.5);
    run(510);
    EXPECT_NEAR(getRotation(), 350, 0.01);
    EXPECT_FALSE(control.getRotate().isActive());

    control.getRotate().rotateTo(0, 0, false);
    control.getRotate().rotateTo(100, 1500, true);
    run(5000, 1000 / 60.0);
    EXPECT_NEAR(getRotation(), 94, 2) << "dies away a little before";
}

// A hand that moves by 500 units a second for 0.3 s and lets go after some more time. How far the planet drifts.
static float glide(int frameMs, int restMs)
{
    PlanetFling fling;
    const int moved = 300, end = moved + restMs;
    const auto place = [&](int time) { return ofPoint{0.5f * std::min(time, moved), 0, 0}; };
    fling.press(place(0), 0);
    int now = frameMs;
    for (; now < end; now += frameMs)
    {
        fling.drag(place(now - frameMs / 2), now);    // a hand sends more than one event in a frame
        if (place(now) != place(now - frameMs / 2))
            fling.drag(place(now), now);
    }
    fling.release(place(end), now);
    float way = 0;
    for (int i = 0; i < 3000 / frameMs; ++i)
        way += fling.step(frameMs).x;
    EXPECT_FALSE(fling.isMoving());
    return way;
}

TEST(PlanetFling, glidesAsFarAsTheHandWasFast)
{
    for (const int frameMs : {5, 8, 16, 33, 50})
    {
        EXPECT_NEAR(glide(frameMs, 0), 50, 5) << frameMs;
        EXPECT_LT(glide(frameMs, 20), 55) << frameMs;
        EXPECT_EQ(glide(frameMs, 300), 0) << frameMs;
    }

    PlanetFling fling;
    fling.press({0, 0, 0}, 0);
    fling.release({0, 0, 0}, 10);
    EXPECT_FALSE(fling.isMoving());
}

TEST_F(PlanetControlTest, arrowsPointToTheNearEdge)
{
    const struct
    {
        float x, y;
        TutorialDirection direction;
    } cases[] = {
        {30, 40, TutorialDirection::LeftUp},   {50, 20, TutorialDirection::UpLeft}, {512, 30, TutorialDirection::Up},
        {1000, 400, TutorialDirection::Right}, {500, 700, TutorialDirection::Down},
    };
    Widget target;
    screen.addChild(&target);
    for (const auto& [x, y, direction] : cases)
    {
        target.setRect({x - 5, y - 5, 10, 10});
        EXPECT_EQ(tutorialDirectionFor(&target), direction) << x << " " << y;
    }
    target.set("tutorial_direction", "down_right");
    EXPECT_EQ(tutorialDirectionFor(&target), TutorialDirection::DownRight);
    screen.removeChild(&target);
}
