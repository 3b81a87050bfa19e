/*
 * Checks by width that a pair of letters measures the same as its ready-made joined character, and
 * that "fl" is narrower than its letters apart.
 */
#include "framework/ScalingFont.h"

#include "framework/DrawingFixture.h"

TEST(ScalingFont, joinsAnFWithTheLetterAfterItWhereTheFontCan)
{
    ScreenMetrics metrics;
    ScalingFont font;
    ASSERT_TRUE(font.load(readFile(GAME_DATA "/fonts/Vollkorn-Italic.ttf"), 26));
    EXPECT_EQ(font.stringWidth("the floor"), font.stringWidth("the ﬂoor"));
    EXPECT_EQ(font.stringWidth("fire"), font.stringWidth("ﬁre"));
    EXPECT_LT(font.stringWidth("fl"), font.stringWidth("f") + font.stringWidth("l"));
}
