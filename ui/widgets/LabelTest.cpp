/*
 * Checks labels and the widgets built around texts by loading small layouts and looking at the
 * rectangles and letters that result. Most tests load a layout, change a text, a colour or the
 * language where needed, and then measure. findLetters gives the extent of what was drawn in an
 * area, so line breaks and alignment can be judged from outside the label. Expected sizes come
 * from the font where possible, so they follow it when it changes.
 */
#include "ui/widgets/Label.h"

#include "ui/TestScreen.h"
#include "ui/widgets/PriceTag.h"

#include <cmath>
#include <gmock/gmock.h>

using testing::ElementsAre;

class Labels : public TestScreen
{
protected:
    // The place of all letters in this part of the screen.
    ofRectangle findLetters(const ofRectangle& area)
    {
        // The limits start inside out, so the first letter found replaces all four. With no letter
        // in the area the width and height come out negative.
        float left = width, right = 0, top = height, bottom = 0;
        for (const auto& [place, source, color] : listDrawn())
            if (rectsOverlap(place, area))
            {
                left = std::min(left, place.x), right = std::max(right, place.x + place.width);
                top = std::min(top, place.y), bottom = std::max(bottom, place.y + place.height);
            }
        return {left, top, right - left, bottom - top};
    }
};

TEST_F(Labels, leaveNoWordAloneAtTheEnd)
{
    const std::string text = "All that was found stays here for you to see";
    const int width = std::ceil(fonts.getFont("button")->stringWidth(text)) - 3;    // no room for the last word
    load("<Widget><Text name='centred' align='C' font='button' color='FFFFFFFF' width='" + std::to_string(width) +
         "' text='" + text + "'/></Widget>");
    update(16);
    // Filled line by line, the first line would hold everything but "see" and take nearly the full
    // width. The narrowing in fitEvenly has to bring the longest line below 0.7 of it.
    EXPECT_LT(findLetters({0, 0, float(width), 100}).width, 0.7f * width) << "two lines of about the same length";
}

TEST_F(Labels, beginASentenceInALineOfItsOwnWhenThatTakesNoMoreLines)
{
    ScalingFont* const font = fonts.getFont("button");
    const std::string first = "Until tomorrow!", second = "There is always something new to see.";
    // The label is as wide as the given share of the second sentence, plus 3. The area is one line
    // high, so it is the first line that gets measured.
    const auto measureFirstLine = [&](float share)
    {
        const int room = font->stringWidth(second) * share + 3;
        load("<Widget><Text align='C' font='button' color='FFFFFFFF' width='" + std::to_string(room) + "' text='" +
             first + " " + second + "'/></Widget>");
        update(16);
        return findLetters({0, 0, float(room), font->getLineHeight()}).width;
    };
    const float sentence = font->stringWidth(first);
    // Here the second sentence fits in one line. Splitting gives 0 + 1 + 0 breaks, no more than
    // the text has anyway, so the first sentence stands alone.
    EXPECT_NEAR(measureFirstLine(1), sentence, 6);
    // At 0.8 the second sentence needs two lines itself. Splitting would make three lines out of
    // two, so the first line runs on past the first sentence.
    EXPECT_GT(measureFirstLine(0.8f), sentence + 20) << "there are two lines for both";
}

TEST_F(Labels, takeTheSizeOfTheirText)
{
    // The first three differ in what the layout fixes: nothing, the width, or both dimensions.
    // "late" has no text until code sets one further down.
    load(R"(<Widget width="1366" height="768">
        <Text name="free" text="MESSAGEBOX_EXIT_GAME" font="button"/>
        <Text name="narrow" text="MESSAGEBOX_EXIT_GAME" font="button" width="200"/>
        <Text name="still" text="MESSAGEBOX_EXIT_GAME" font="button" width="200" height="20"/>
        <Text name="nofont" text="MESSAGEBOX_EXIT_GAME" font="none"/>
        <Text name="missing" text="NO_SUCH_KEY" font="button" empty="1"/>
        <Text name="late" font="button" anchor="C"/>
        <Text name="lines" text="a\nb" font="button"/>
    </Widget>)");
    ScalingFont* font = fonts.getFont("button");
    const float line = std::ceil(font->getLineHeight());
    const std::string text = texts.getString("MESSAGEBOX_EXIT_GAME");
    // If the key had no translation, the sizes below would be measured on the key itself and prove
    // little.
    ASSERT_NE(text, "MESSAGEBOX_EXIT_GAME");

    // Rounded up because FittedText keeps its measures as whole numbers.
    EXPECT_EQ(find<Label>("free")->getRect(), (ofRectangle{0, 0, std::ceil(font->stringWidth(text)), line}));
    EXPECT_EQ(find<Label>("narrow")->getRect().width, 200);
    // The exact number of lines depends on the font, so anything from two to four lines passes.
    EXPECT_NEAR(find<Label>("narrow")->getRect().height, 3 * line, line);
    EXPECT_EQ(find<Label>("still")->getRect().height, 20);
    // Without a font fitToChildren returns before it touches the rectangle.
    EXPECT_EQ(find<Label>("nofont")->getRect(), (ofRectangle{}));
    EXPECT_EQ(find<Label>("missing")->getRect().width, 0);
    EXPECT_NEAR(find<Label>("lines")->getRect().height, 2 * line, 2);

    // The same in another language, once it is shown again.
    const float englishWidth = find<Label>("free")->getRect().width;
    texts.setLanguage("DE");
    // A new language alone does not change a label that is already formatted; willAppear drops the
    // old format and the fitted size, and the update then measures the translation.
    root->willAppear();
    update(16);
    EXPECT_NE(find<Label>("free")->getRect().width, englishWidth);
    EXPECT_EQ(find<Label>("free")->getRect().height, line);

    // A message grows with its lines, and shrinks again.
    Label* narrow = find<Label>("narrow");
    // The step from 3 to 2 matters most: the height can only go down because fitToChildren does
    // not start from the former one. The tolerance is one unit for each line.
    for (const int lines : {1, 3, 2})
    {
        narrow->setText(false, lines == 1 ? "a" : lines == 2 ? "a\na" : "a\na\na");
        update(16);
        EXPECT_NEAR(narrow->getRect().height, lines * line, lines);
    }

    // A counter grows with its number and stays in the middle.
    Label* late = find<Label>("late");
    // The numbers get wider and then narrower, so the fitted width has to be given up each time.
    // The centre must hold as well, which needs the label to be moved after its size has changed.
    for (const std::string number : {"7", "1 250", "12"})
    {
        late->setText(false, number);
        update(16, 2);
        EXPECT_EQ(late->getRect().width, std::ceil(font->stringWidth(number)));
        EXPECT_EQ(late->getRect().height, line) << number;
        EXPECT_NEAR(late->getRect().getCenter().x, width / 2, 1);
    }
}

TEST_F(Labels, standWhereTheirAlignmentPutsThem)
{
    load(R"(<Widget>
        <Text text="HH" font="button" width="200" height="100" align="NW"/>
        <Text text="HH" font="button" x="200" width="200" height="100" align="C"/>
        <Text text="HH" font="button" x="400" width="200" height="100" align="SE"/>
        <Text text="HH HH HH HH HH HH HH HH" font="button" x="600" width="50" height="200" align="NW" no_format="1"/>
    </Widget>)");
    // The last area is 300 wide although its label has only 50, so that letters running out of the
    // label are counted too.
    const ofRectangle left = findLetters({0, 0, 200, 100}), middle = findLetters({200, 0, 200, 100}),
                      right = findLetters({400, 0, 200, 100}), oneLine = findLetters({600, 0, 300, 100});
    EXPECT_LT(left.x, 5);
    EXPECT_LT(left.y, 10);
    EXPECT_NEAR(middle.getCenter().x, 300, 1);
    EXPECT_NEAR(middle.getCenter().y, 50, 2);
    EXPECT_GT(right.x + right.width, 595);
    EXPECT_GT(right.y + right.height, 90);
    // More than 150 is three times the label's width, and the same height as a plain "HH" shows
    // that nothing was wrapped.
    EXPECT_GT(oneLine.width, 150);
    EXPECT_EQ(oneLine.height, left.height);
}

TEST_F(Labels, aVersionStandsAtTheEdgeOfTheWindowInAnySize)
{
    for (const std::string size : {"0", "60"})
    {
        load("<Widget><VersionWidget font='button' screen_align='SE' lineHeight='" + size + "'/></Widget>");
        const ofRectangle letters = findLetters({0, 0, width, height});
        // The right edge of the letters may lie 1 to 9 units inside the window, for the font's own
        // size as well as for a line height of 60.
        EXPECT_NEAR(letters.x + letters.width, width - 5, 4) << size;
        EXPECT_GT(letters.y + letters.height, height - 25) << size;
    }
}

TEST_F(Labels, haveAColourOfTheirOwnAndThoseOfTheMarkup)
{
    load(R"(<Widget><Text name="t" font="title" width="400" height="50" align="NW" color="FF00FF00"/></Widget>)");
    Label* label = find<Label>("t");
    const auto getColors = [&]
    {
        std::vector<uint32_t> colors;
        for (const Drawn& letter : listDrawn())
            colors.push_back(letter.color);
        return colors;
    };
    const uint32_t red = 0xFFFF0000, green = 0xFF00FF00, blue = 0xFF0000FF;
    label->setText(false, "HH");
    EXPECT_THAT(getColors(), ElementsAre(green, green));
    // Label keeps the colour for its text alone, so the colour of the widget itself stays white.
    EXPECT_EQ(label->getColor(), 0xFFFFFFFF);
    label->setText(false, "HH {{color=ffff0000}}HH{{/color}}");
    EXPECT_THAT(getColors(), ElementsAre(green, green, red, red));
    label->setColor(blue);
    // The text is not set again here: the colour is handed over at each draw, and letters coloured
    // by the markup keep theirs.
    EXPECT_THAT(getColors(), ElementsAre(blue, blue, red, red));
}

TEST_F(Labels, canShowAPropertyOfTheWidgetsAroundThem)
{
    load(R"(<Widget><Properties><Property key="title">MESSAGEBOX_YES</Property></Properties>
        <Widget><PropertyText name="a" text="$title" font="button"/><PropertyText name="b" text="$none" font="button"/>
        <PropertyText name="c" text="MESSAGEBOX_NO" font="button"/></Widget></Widget>)");
    // The property comes from the widget two levels up, and getText gives the key it holds, not a
    // translation. An unknown property gives an empty text, and one without "$" is taken as it
    // stands.
    EXPECT_EQ(find<Label>("a")->getText(), "MESSAGEBOX_YES");
    EXPECT_EQ(find<Label>("b")->getText(), "");
    EXPECT_EQ(find<Label>("c")->getText(), "MESSAGEBOX_NO");
}

TEST_F(Labels, aPriceStandsWithItsIcon)
{
    load(R"(<Widget><PriceTag name="left" width="200" height="40" font="counter" text="20" align="W"/>
        <PriceTag name="middle" width="200" height="40" font="counter" text="20" align="C" space="4"/>
        <PriceTag name="right" width="200" height="40" font="counter" text="20" align="E"/>
        <PriceTag name="free" font="counter" text="20" align="C"/></Widget>)");
    // Gives the left edge of the icon and the right edge of the price, so the pair spans both as
    // one block. It also checks that the icon comes first.
    const auto placeOf = [&](const char* name)
    {
        PriceTag* tag = find<PriceTag>(name);
        const ofRectangle icon = tag->findChild("tag")->getRect(), text = tag->findChild("price_text")->getRect();
        EXPECT_GT(icon.width, 0);
        EXPECT_GT(text.x, icon.x);
        return std::pair(icon.x, text.x + text.width);
    };
    EXPECT_EQ(placeOf("left").first, 0);
    const auto [start, end] = placeOf("middle");
    // In the middle both margins are equal: a block from 70 to 130 would add up to the width of
    // 200.
    EXPECT_NEAR(start + end, 200, 0.1);
    EXPECT_NEAR(placeOf("right").second, 200, 0.1);
    // A tag without a size in the layout has to end exactly where its price does.
    EXPECT_EQ(placeOf("free").second, find<PriceTag>("free")->getRect().width);

    // Another icon, until the tag is used again.
    PriceTag* tag = find<PriceTag>("left");
    JImage* icon = tag->findChildOf<JImage>("tag");
    const ScalingImage* usual = icon->getImage();
    tag->setIconImage("icons/light.png");
    EXPECT_NE(icon->getImage(), usual);
    // Leaving the screen and coming back has to undo setIconImage, so that a tag used again does
    // not keep the former icon.
    root->willDisappear();
    root->didDisappear();
    root->willAppear();
    EXPECT_EQ(icon->imagePath, "shop/lightning.png");
}
