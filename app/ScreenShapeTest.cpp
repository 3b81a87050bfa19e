#include "app/ScreenShape.h"

#include "core/FakeApplication.h"

#include <gtest/gtest.h>

TEST(ScreenShape, theWindowTakesTheNearerShapeAndFitsTheScreen)
{
    const struct
    {
        WindowSize screen, free, window;
    } cases[] = {
        {{1920, 1080}, {1920, 1080}, {1366, 768}}, {{1600, 1200}, {1600, 1200}, {1024, 768}},
        {{1280, 1024}, {1280, 1024}, {1024, 768}}, {{1366, 768}, {1366, 768}, {1366, 768}},
        {{1280, 720}, {1280, 720}, {1152, 647}},    // too small: nine tenths of the width
        {{800, 600}, {800, 600}, {720, 540}},      {{1366, 768}, {1366, 698}, {1229, 691}},    // under a panel
        {{1024, 768}, {1024, 600}, {800, 600}},
    };
    for (const auto& [screen, free, window] : cases)
        EXPECT_EQ(chooseWindowSize(screen, free), window) << free.width << " x " << free.height;
}

TEST(ScreenShape, theShapeNearestToTheWindowIsRead)
{
    FakeApplication application;
    application.device.files["fallback.xml"] =
        "<Fallback><Aspect name='4x3' width='1024' height='768'><Resolution folder='1x'/></Aspect>"
        "<Aspect name='broken' width='1366'/>"
        "<Aspect name='16x9' width='1366' height='768'><Resolution folder='1x' scale='1'/>"
        "<Resolution folder='2x' scale='0.5'/></Aspect></Fallback>";

    const ScreenShape wide = loadScreenShape("fallback.xml", {1152, 647});
    EXPECT_EQ(wide.name, "16x9");
    EXPECT_EQ(wide.design, (WindowSize{1366, 768}));
    ASSERT_EQ(wide.resolutions.size(), 2u);
    EXPECT_EQ(wide.resolutions[1].scale, 0.5f);
    EXPECT_EQ(loadScreenShape("fallback.xml", {720, 540}).name, "4x3");
    EXPECT_EQ(loadScreenShape("missing.xml", {1366, 768}).design, (WindowSize{1024, 768}));
}
