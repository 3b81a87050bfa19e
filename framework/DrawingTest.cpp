#include "core/FakeDevice.h"
#include "core/TestWait.h"
#include "framework/DrawingFixture.h"
#include "framework/ScalingFont.h"
#include "framework/ScalingImage.h"
#include "framework/ScreenMetrics.h"

#include <array>
#include <memory>

TEST_F(Drawing, colorsAreMultipliedByAllFactorsPushed)
{
    ofPushColorFactor(255, 128, 255, 255);
    ofPushColorFactor(128, 128, 255, 128);
    ofSetColor(200, 200, 200);
    ofRect(0, 0, 10, 10);    // half of its alpha over black
    ofPopColorFactor();
    ofRect(10, 0, 10, 10);
    ofPopColorFactor();
    ofPopColorFactor();    // one too many
    ofRect(20, 0, 10, 10);

    ofSetHexColor(0x80FFFFFF);
    ofEnableAdditiveBlending();
    ofRect(20, 0, 5, 10);
    finish();

    EXPECT_EQ(at(5, 5), 0x321964);
    EXPECT_EQ(at(15, 5), 0xC864C8);
    EXPECT_EQ(at(27, 5), 0xC8C8C8);
    EXPECT_EQ(at(22, 5), 0xFFFFFF);    // light is added up to white
    EXPECT_EQ(at(40, 5), 0x000000);
}

TEST_F(Drawing, aClipInsideAnotherEndsWithoutTouchingTheOuterOne)
{
    ofPushClipRect();
    ofApplyScissor({10, 10, 100, 100});
    ofPushClipRect();
    ofApplyScissor({20, 20, 10, 10});
    ofSetHexColor(0xFFFF0000);
    ofRect(0, 0, width, height);
    ofPopClipRect();
    ofSetHexColor(0xFF0000FF);
    ofRect(50, 0, width, height);
    ofPopClipRect();
    ofRectangle clip;
    EXPECT_FALSE(ofGetClipRect(clip));
    ofSetHexColor(0xFF00FF00);
    ofRect(200, 0, 10, 10);
    finish();

    EXPECT_EQ(at(20, 20), 0xFF0000);
    EXPECT_EQ(at(19, 20), 0x000000);
    EXPECT_EQ(at(30, 29), 0x000000);
    EXPECT_EQ(at(50, 10), 0x0000FF);
    EXPECT_EQ(at(50, 9), 0x000000);
    EXPECT_EQ(at(110, 50), 0x000000);
    EXPECT_EQ(at(205, 0), 0x00FF00);
}

TEST_F(Drawing, matricesNestAndTurnClockwise)
{
    ofTranslate(100, 100);
    ofPushMatrix();
    ofRotateZ(90);
    ofScale(2, 1);
    ofRect(0, 0, 10, 5);    // 20 down, 5 to the left
    ofPopMatrix();
    ofSetHexColor(0xFFFF0000);
    ofRect(50, 0, 10, 10);
    finish();

    EXPECT_EQ(at(97, 118), 0xFFFFFF);
    EXPECT_EQ(at(97, 121), 0x000000);
    EXPECT_EQ(at(102, 105), 0x000000);
    EXPECT_EQ(at(155, 105), 0xFF0000);
}

TEST(ScalingImage, onlyPngAndJpegArePictures)
{
    ScalingImage image;
    const std::string rest(200, '\0');
    for (const std::string start : {"8BPS", "BM", "\x8BJNG\r\n\x1A\n", "GIF89a", "", "\x89PNG"})
        EXPECT_FALSE(image.load(start + rest)) << start;
    EXPECT_FALSE(image.load(std::string("\0\0\1\0\1\0", 6) + rest)) << "an icon";
}

TEST_F(Drawing, aPartOfAPictureCanBeMirrored)
{
    // Red and green above blue and white, a grey half beside them.
    const uint32_t parts[] = {0xFFFF0000, 0xFF00FF00, 0xFF111111, 0xFF111111,
                              0xFF0000FF, 0xFFFFFFFF, 0xFF111111, 0xFF111111};
    std::vector<uint32_t> colors(80 * 40);
    for (size_t i = 0; i < colors.size(); ++i)
        colors[i] = parts[i / 80 / 20 * 4 + i % 80 / 20];
    ScalingImage image;
    ASSERT_TRUE(image.load(makePicture(80, 40, colors), true));
    image.scale = 0.25f;
    EXPECT_EQ(image.getWidth(), 20);
    EXPECT_EQ(image.getPixels()[0], 0xFF);

    image.drawSubsection({0, 0, 40, 40}, {0, 0, 10, 10});
    image.drawSubsection({50, 0, 40, 40}, {10, 0, -10, 10});
    image.drawSubsection({100, 0, 40, 40}, {0, 10, 10, -10});
    finish();

    EXPECT_EQ(at(5, 5), 0xFF0000);
    EXPECT_EQ(at(0, 39), 0x0000FF);
    EXPECT_EQ(at(55, 5), 0x00FF00);
    EXPECT_EQ(at(85, 5), 0xFF0000);
    EXPECT_EQ(at(105, 5), 0x0000FF);
    EXPECT_EQ(at(105, 35), 0xFF0000);
}

TEST_F(Drawing, neighboursOnAPageStayApart)
{
    ScalingImage red, clear;
    red.load(makePicture(8, 8, std::vector<uint32_t>(64, 0xFFFF0000)));
    clear.load(makePicture(8, 8, std::vector<uint32_t>(64, 0x00FFFFFF)));
    red.draw(0, 0, 100, 100);
    clear.draw(100, 0, 100, 100);
    red.draw(200.5f, 0, 4, 4);    // half its size: a smaller copy
    finish();

    for (int x = 0; x < 200; ++x)
        ASSERT_EQ(at(x, 50), x < 100 ? 0xFF0000 : 0x000000) << x;
    EXPECT_EQ(at(202, 2), 0xFF0000);
}

TEST_F(Drawing, aPictureForLargerWindowsShowsItsDetailsWhenItIsEnlarged)
{
    constexpr int size = 64;
    std::vector<uint32_t> stripes(size * size);
    for (size_t i = 0; i < stripes.size(); ++i)
        stripes[i] = i % 2 ? 0xFFFFFFFF : 0xFF000000;
    FakeDevice device;
    device.files["stripes.tga"] = makePicture(size, size, stripes);
    ScalingImage image;
    image.path = "stripes.tga";
    image.folderScale = 0.5f;
    ASSERT_TRUE(image.load(device.files["stripes.tga"]));
    EXPECT_EQ(image.getWidth(), size / 2);

    image.draw(0, 0);
    finish();
    EXPECT_EQ(at(8, 8), 0x808080);

    const auto showsStripes = [&]
    {
        beginFrame(width, height);
        image.drawSubsection({0, 0, 20, 20}, {20, 20, 10, 10});
        finish();
        return at(8, 8) != 0x808080;
    };
    EXPECT_TRUE(waitUntil(showsStripes));    // they are read beside the game
    EXPECT_EQ(at(8, 8), 0x000000);
    EXPECT_EQ(at(9, 8), 0xFFFFFF);
}

TEST_F(Drawing, aPictureMayGoBeforeTheFrameEnds)
{
    auto image = std::make_unique<ScalingImage>();
    image->load(makePicture(8, 8, std::vector<uint32_t>(64, 0xFFFF0000)));
    image->draw(0, 0);
    image.reset();    // still on the screen of this frame
    finish();
    EXPECT_EQ(at(4, 4), 0xFF0000);

    beginFrame(width, height);
    ScalingImage next;
    next.load(makePicture(8, 8, std::vector<uint32_t>(64, 0xFF00FF00)));
    next.draw(0, 0);
    finish();
    EXPECT_EQ(at(4, 4), 0x00FF00);
}

TEST_F(Drawing, picturesGiveTheirMemoryBackAndLeaveTheOthersWhatTheyNeed)
{
    const auto countTextures = []
    {
        int count = 0;
        for (unsigned id = 1; id < 1000; ++id)
            count += glIsTexture(id);
        return count;
    };
    using Page = std::array<ScalingImage, 4>;    // as many as fit
    const auto fill = [](Page& page, uint32_t color)
    {
        for (ScalingImage& image : page)
        {
            image.load(makePicture(500, 250, std::vector<uint32_t>(500 * 250, color)));
            image.draw(0, 0);
        }
    };

    auto first = std::make_unique<Page>(), last = std::make_unique<Page>();
    Page stays;
    fill(*first, 0xFFFF0000);
    fill(stays, 0xFF00FF00);
    fill(*last, 0xFF0000FF);
    finish();
    const int all = countTextures();
    first.reset();
    last.reset();

    for (int frame = 0; frame < 2; ++frame)
    {
        beginFrame(width, height);
        stays[0].draw(0, 0);
        ofRect(0, 0, 10, 10);    // a white pixel beside the picture
        finish();
        EXPECT_EQ(at(5, 5), 0xFFFFFF);
        EXPECT_EQ(at(15, 5), 0x00FF00);
    }
    EXPECT_EQ(countTextures(), all - 2);
}

TEST_F(Drawing, lettersWithAccentsAndCyrillicAreDrawnWhereTheyAreMeasured)
{
    const auto file = readFont("lato/Lato-Bold.ttf");
    ScalingFont font;
    ASSERT_TRUE(font.load(file, 40));
    const std::string texts[] = {"AV", "Éöř", "Жизнь"};
    for (int i = 0; i < 3; ++i)
        font.drawString(texts[i], 20, 80 * i);
    finish();

    for (int i = 0; i < 3; ++i)
    {
        const int right = 20 + font.stringWidth(texts[i]);
        int first = width, last = 0;
        for (int y = 80 * i; y < 80 * i + font.getLineHeight(); ++y)
            for (int x = 0; x < width; ++x)
                if (at(x, y))
                    first = std::min(first, x), last = std::max(last, x);
        EXPECT_NEAR(first, 21, 3) << texts[i];
        EXPECT_NEAR(last, right - 1, 4) << texts[i];
    }

    for (const char* name : {"lato/Lato-Bold.ttf", "vollkorn/Vollkorn-Bold.ttf"})
    {
        ScalingFont title;
        title.load(readFont(name), 100);
        EXPECT_LT(title.stringWidth("AV"), title.stringWidth("A") + title.stringWidth("V") - 5) << name;
    }
    EXPECT_EQ(font.stringWidth("A\U0001F525A"), font.stringWidth("AA"));
    EXPECT_EQ(font.stringWidth("{{color=ff00ff00}}fire{{/color}}", true), font.stringWidth("fire"));
    EXPECT_EQ(font.stringWidth("a\nfire\nb"), font.stringWidth("fire"));
}

TEST_F(Drawing, aBoardOfLabelledIconsIsOneCall)
{
    std::vector<ScalingImage> icons(20);
    for (ScalingImage& icon : icons)
        icon.load(makePicture(82, 82, std::vector<uint32_t>(82 * 82, 0xFF4D69B6)));
    ScalingFont small, large;
    const auto file = readFont("lato/Lato-Bold.ttf");
    small.load(file, 15);
    large.load(readFont("lato/Lato-Heavy.ttf"), 22);

    for (int i = 0; i < 200; ++i)
    {
        icons[i % icons.size()].draw(i % 20 * 20, i / 20 * 30);
        (i % 2 ? small : large).drawString("Volcano", i % 20 * 20, i / 20 * 30);
        ofRect(i, 0, 1, 1);
    }
    finish();
    EXPECT_EQ(drawCallsOfLastFrame(), 1);
}

static ofRectangle getDrawnPart()
{
    const WindowParts& parts = getDrawnParts();
    EXPECT_LE(parts.size(), 1u);
    return parts.empty() ? ofRectangle() : *parts.begin();
}

// What is drawn again after a small rectangle has moved there.
static ofRectangle moveTo(float x)
{
    beginFrame(400, 300);
    ofRect(0, 0, 10, 10);
    ofRect(x, 50, 10, 10);
    endFrame();
    return getDrawnPart();
}

static constexpr ofRectangle nothing, wholeWindow = {0, 0, 400, 300};

TEST_F(Drawing, aFrameThatShowsNothingNewIsNotDrawnAgain)
{
    keepDrawing(false);
    finish();
    EXPECT_EQ(moveTo(20), wholeWindow);
    EXPECT_EQ(moveTo(20), nothing);
    EXPECT_EQ(moveTo(21), wholeWindow);
    redrawNextFrame();
    EXPECT_EQ(moveTo(21), wholeWindow);
}

TEST_F(Drawing, onlyWhatMovesIsDrawnAgainWhereADrawingStays)
{
    keepDrawing(true);
    finish();
    moveTo(20);
    glClearColor(0, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    EXPECT_EQ(moveTo(25.5f), (ofRectangle{20, 50, 16, 10}));
    glReadPixels(0, 0, width, height, GL_BGRA, GL_UNSIGNED_BYTE, pixels.data());
    EXPECT_EQ(at(5, 5), 0x0000FF);
    EXPECT_EQ(at(21, 55), 0x000000);
    EXPECT_EQ(at(30, 55), 0xFFFFFF);
}

TEST_F(Drawing, whatIsTranslucentStaysSoWhereTwoThatMoveCross)
{
    const auto crossAt = [](float offset)
    {
        beginFrame(width, height);
        ofSetColor(0, 0, 255, 100);
        ofRect(0, 0, width, height);
        ofSetColor(0, 0, 0, 255);
        ofRect(0, 100 + offset, width, 10);
        ofRect(200 + offset, 0, 10, height);
        endFrame();
    };
    keepDrawing(true);
    finish();
    crossAt(0);
    crossAt(20.5f);
    glReadPixels(0, 0, width, height, GL_BGRA, GL_UNSIGNED_BYTE, pixels.data());
    for (const ofPoint& place : {ofPoint{10, 10}, {205, 10}, {10, 105}, {205, 105}, {225, 10}})
        EXPECT_EQ(at(place.x, place.y), place.x == 225 ? 0x000000u : 0x000064u) << place.x << ' ' << place.y;
}

TEST_F(Drawing, whatCreepsAlongIsDrawnEveryThirdFrameWhereADrawingStays)
{
    keepDrawing(true);
    finish();
    moveTo(20);
    EXPECT_EQ(moveTo(20.5f), nothing);
    EXPECT_EQ(moveTo(21), nothing);
    EXPECT_EQ(moveTo(21), (ofRectangle{20, 50, 11, 10}));
    EXPECT_EQ(moveTo(23), (ofRectangle{21, 50, 12, 10}));
    moveTo(23), moveTo(23);
    EXPECT_EQ(moveTo(24), (ofRectangle{23, 50, 11, 10})) << "a still picture answers at once";
    EXPECT_EQ(moveTo(25), nothing);
    answerAtOnce();
    EXPECT_EQ(moveTo(25), (ofRectangle{24, 50, 11, 10}));
}

TEST(ScreenMetrics, aPointOfTheWindowIsFoundInTheDesign)
{
    ScreenMetrics metrics;
    metrics.designWidth = 1024;
    metrics.designHeight = 768;
    metrics.fit(2088, 1536);
    EXPECT_EQ(metrics.fitScale, 2);
    EXPECT_EQ(metrics.offsetX, 20u);
    EXPECT_EQ(metrics.toLogicalPoint({220, 100}), (ofPoint{100, 50}));
    EXPECT_EQ(metrics.toScreenRect({100, 50, 10, 10}), (ofRectangle{220, 100, 20, 20}));
    EXPECT_EQ(metrics.toLogicalRect({220, 100, 20, 20}), (ofRectangle{100, 50, 10, 10}));
}
