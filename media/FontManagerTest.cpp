#include "media/FontManager.h"

#include "core/FakeApplication.h"
#include "framework/TestWindow.h"

#include <gtest/gtest.h>

TEST(FontManager, aLanguageMayHaveFontFilesOfItsOwn)
{
    FakeApplication game;
    game.device.files["data/fonts/latin.ttf"] = *readFont("lato/Lato-Bold.ttf");
    game.device.files["data/fonts/japanese.ttf"] = *readFont("lato/Lato-Black.ttf");
    game.device.files["fontconfig.xml"] = R"(<Fonts>
        <Font name="small" file="fonts/japanese.ttf" size="20" language="JA"/>
        <Font name="small" file="fonts/latin.ttf" size="15"/>
        <Font name="title" file="fonts/latin.ttf" size="40"/>
        <Font name="lost" file="fonts/missing.ttf" size="40"/>
        <Font name="sizeless" file="fonts/latin.ttf"/>
    </Fonts>)";

    FontManager fonts;
    EXPECT_FALSE(fonts.load("missing.xml"));
    ASSERT_TRUE(fonts.load("fontconfig.xml"));
    ScalingFont* small = fonts.getFont("small");
    ASSERT_NE(small, nullptr);
    const float width = small->stringWidth("weather");
    EXPECT_EQ(small->getSize(), 15);
    // A font whose file is missing and one without a size are left out, and the others still load.
    EXPECT_EQ(fonts.getFont("lost"), nullptr);
    EXPECT_EQ(fonts.getFont("sizeless"), nullptr);

    fonts.rebuild("JA");
    // The same object now has the other file, so whoever holds the pointer needs no new one.
    EXPECT_EQ(fonts.getFont("small"), small);
    EXPECT_EQ(small->getSize(), 20);
    // The size alone would widen the text by 20/15. More than that shows that the heavier font
    // file is in use too.
    EXPECT_GT(small->stringWidth("weather"), width * 20 / 15);
    EXPECT_EQ(fonts.getFont("title")->getSize(), 40);

    fonts.rebuild("DE");
    // DE has no entry of its own, so the general one comes back.
    EXPECT_EQ(small->stringWidth("weather"), width);
}

TEST(FontManager, standInsWriteWhatTheFontsLackAndJoinItsLetters)
{
    FakeApplication game;
    for (const std::string path : {"lato/Lato-Bold.ttf", "noto/NotoSansArabic-Bold.ttf"})
        game.device.files["data/" + path] = *readFont(path);
    game.device.files["fontconfig.xml"] = R"(<Fonts><Font name="small" file="lato/Lato-Bold.ttf" size="15"/>
        <StandIn file="missing.ttf"/><StandIn file="noto/NotoSansArabic-Bold.ttf"/></Fonts>)";
    FontManager fonts;
    ASSERT_TRUE(fonts.load("fontconfig.xml"));
    const ScalingFont& font = *fonts.getFont("small");
    EXPECT_TRUE(font.hasLetter(U'\u0633'));
    EXPECT_FALSE(font.hasLetter(U'\u05D0')) << "Hebrew";
    // The byte 0xFF occurs nowhere in valid UTF-8.
    EXPECT_EQ(font.stringWidth("\xFF"), 0) << "a damaged text";

    const float apart = font.stringWidth("س") * 3;
    EXPECT_GT(font.stringWidth("سسس"), 0);
    // Joined Arabic letters take other, narrower shapes than the same letter standing alone three
    // times.
    EXPECT_LT(font.stringWidth("سسس"), apart);
    EXPECT_NEAR(font.stringWidth("Ada سسس"), font.stringWidth("Ada ") + font.stringWidth("سسس"), 0.01f);
}
