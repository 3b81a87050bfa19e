/*
 * Checks line breaking, the length limit, the measures and the placing of runs with a real font
 * loaded at size 20. Expected places are computed from the same font's widths and line height, so
 * the tests do not depend on exact glyph sizes.
 */
#include "media/MarkupText.h"

#include "framework/ScreenMetrics.h"
#include "framework/TestWindow.h"

#include <cmath>
#include <gtest/gtest.h>

namespace
{

class MarkupTextTest : public testing::Test
{
protected:
    void SetUp() override { ASSERT_TRUE(font.load(readFont("lato/Lato-Bold.ttf"), 20)); }

    ScreenMetrics metrics;
    ScalingFont font;
};

TEST_F(MarkupTextTest, linesBreakAtBlanksThenWhereAWordMayBreakThenAnywhere)
{
    const struct
    {
        // `asWideAs` is a text whose width becomes the line width.
        std::string text, asWideAs, fitted;
    } cases[] = {
        {"night sky over us", "night sky over us", "night sky over us"},
        {"night sky over us", "night sky", "night sky\nover us"},
        {"night  sky ", "night", "night\nsky "},
        {"one\n\ntwo three", "three", "one\n\ntwo\nthree"},
        {"snow|drop", "snowdrop", "snowdrop"},
        {"a snow|drop", "snowdrop", "a\nsnowdrop"},
        {"thun|der|storm", "thunder", "thunder\nstorm"},
        {"огненный", "огнен", "огнен\nный"},
        {"mmm", "i", "m\nm\nm"},
        {"a {{color=ffda6228}}red sky{{/color}} now", "sky now", "a {{color=ffda6228}}red\nsky{{/color}} now"},
        {"{{no tag}}", "{{no tag}}", "{{no tag}}"},
        {"", "x", ""},
    };

    // The extra 0.01 keeps a text that fits exactly from failing by a rounding error.
    for (const auto& [text, asWideAs, fitted] : cases)
        EXPECT_EQ(fitMarkupText(text, &font, font.stringWidth(asWideAs) + 0.01f, 0), fitted) << text;
}

TEST_F(MarkupTextTest, nobodyWaitsForATextWithoutEnd)
{
    EXPECT_EQ(fitMarkupText(std::string(60'000, 'a'), &font, 400, 0), "");

    std::string withBreaks;
    // 5000 times "a|" is 10,000 bytes, just within the limit, so it is still laid out. A break
    // after each letter must give the same lines as no marks at all.
    for (int i = 0; i < 5000; ++i)
        withBreaks += "a|";
    EXPECT_EQ(fitMarkupText(withBreaks, &font, 400, 0), fitMarkupText(std::string(5000, 'a'), &font, 400, 0));
}

TEST_F(MarkupTextTest, aTextFitsIntoAPlaceOfItsMeasures)
{
    const std::string text = "Do you want to unlock it {{color=ffda6228}}now?{{/color}}";
    int width = -1, height = -1;
    // A width below 1 returns before anything is measured, so -1 stays.
    EXPECT_EQ(fitMarkupText(text, &font, 0.5f, 0, &width, &height), text);
    EXPECT_EQ(width, -1);

    const std::string fitted = fitMarkupText(text, &font, 120, 30, &width, &height);
    EXPECT_GT(width, 60);
    EXPECT_LE(width, 120);
    // The rounded-up width must not move a word to another line.
    EXPECT_EQ(fitMarkupText(text, &font, width, 30), fitted);

    EXPECT_EQ(font.getSize(), 20);
    // fitMarkupText has put the font back to 20, so 30 is set again to get the line height it
    // measured with.
    font.setSize(30);
    const int lines = std::count(fitted.begin(), fitted.end(), '\n') + 1;
    EXPECT_EQ(height, std::ceil(lines * font.getLineHeight()));
}

TEST_F(MarkupTextTest, runsStandWhereTheAlignmentPutsThem)
{
    const ofRectangle area = {100, 50, 300, 200};
    // Spans are nested: closing the inner one returns to the outer colour, closing the outer one
    // to the default. The newline makes no run, which leaves five on the first line and one on the
    // second.
    const std::string text = "gem {{color=ffda6228}}is {{color=ff00ff00}}still{{/color}} locked{{/color}}|!\nok";
    std::vector<TextRun> runs;
    layoutMarkupText(&font, area, runs, text, false, 0xFF000001, 0, 0x22);

    ASSERT_EQ(runs.size(), 6u);
    const uint32_t colors[] = {0xFF000001, 0xFFDA6228, 0xFF00FF00, 0xFFDA6228, 0xFF000001, 0xFF000001};
    const std::string texts[] = {"gem ", "is ", "still", " locked", "!", "ok"};
    for (int i = 0; i < 6; ++i)
    {
        EXPECT_EQ(runs[i].color, colors[i]) << i;
        EXPECT_EQ(runs[i].fromMarkup, colors[i] != 0xFF000001) << i;
        EXPECT_EQ(runs[i].text, texts[i]);
    }

    // Both lines are centred, and the block of them too.
    const float lineEnd = runs[4].x + font.stringWidth("!");
    EXPECT_NEAR(runs[0].x - area.x, area.x + area.width - lineEnd, 0.01f);
    // 250 is the middle of the area, 100 + 300 / 2.
    EXPECT_NEAR(runs[5].x + font.stringWidth("ok") / 2, 250, 0.01f);
    EXPECT_FLOAT_EQ(runs[1].x, runs[0].x + font.stringWidth("gem "));
    // Two lines centred around 50 + 200 / 2 meet at 150.
    EXPECT_FLOAT_EQ(runs[5].y, 150);
    EXPECT_FLOAT_EQ(runs[0].y, 150 - font.getLineHeight());

    // Left, top and whole units. The vector still holds six runs, and the five left over must go.
    layoutMarkupText(&font, area, runs, "ok", false, 0, 0, 0x211);
    ASSERT_EQ(runs.size(), 1u);
    EXPECT_EQ(runs[0].x, 100);
    EXPECT_EQ(runs[0].y, 50);

    // Both nibbles are 0, so the text ends at the right edge, 400, and the bottom one, 250, before
    // rounding down.
    layoutMarkupText(&font, area, runs, "ok", false, 0, 0, 0x200);
    EXPECT_EQ(runs[0].x, std::floor(400 - font.stringWidth("ok")));
    EXPECT_EQ(runs[0].y, std::floor(250 - font.getLineHeight()));
}

}
