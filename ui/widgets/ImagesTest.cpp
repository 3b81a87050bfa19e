/*
 * Checks which size images take, which pieces they draw and how backgrounds follow the window.
 * Most tests use a small generated picture, put among the device's files before a layout is
 * loaded. The drawing test compares the list of drawn pieces with a table, while others ask the
 * widgets for their rectangles. Tests that resize the window put the shared ScreenMetrics back at
 * the end.
 */
#include "framework/TestPicture.h"
#include "ui/TestScreen.h"
#include "ui/widgets/BkgImage.h"
#include "ui/widgets/JImageScale9.h"
#include "ui/widgets/PlayedGame.h"

class Pictures : public TestScreen
{
protected:
    // A picture of 12 x 12 units whose thirds are told apart by their colour.
    void SetUp() override
    {
        // Columns differ in bits 16 to 23 and rows in bits 8 to 15, in steps of 50. The pixel at x
        // = 5, y = 9 has 50 + 1 * 50 = 100 and 50 + 2 * 50 = 150.
        std::vector<uint32_t> colors;
        for (int y = 0; y < 12; ++y)
            for (int x = 0; x < 12; ++x)
                colors.push_back(0xFF000000 | (50 + x / 4 * 50) << 16 | (50 + y / 4 * 50) << 8);
        device.files[getImagePath("thirds.png", 0)] = makePicture(12, 12, colors);
    }
};

TEST_F(Pictures, takeTheirOwnSizeUnlessTheLayoutGivesOne)
{
    load(R"(<Widget>
        <Image name="whole" x="5" image="thirds.png"/>
        <Image name="part" image="thirds.png" tex_rect="4 4 3 2"/>
        <Image name="sized" image="thirds.png" width="100" height="50"/>
        <Image name="lost" image="lost.png"/>
    </Widget>)");
    EXPECT_EQ(find<JImage>("whole")->getRect(), (ofRectangle{5, 0, 12, 12}));
    EXPECT_EQ(find<JImage>("part")->getRect(), (ofRectangle{0, 0, 3, 2}));
    EXPECT_EQ(find<JImage>("sized")->getRect(), (ofRectangle{0, 0, 100, 50}));
    // An image without a file stays empty and does not stop the others from loading.
    EXPECT_EQ(find<JImage>("lost")->getRect(), (ofRectangle{}));

    // Disappearing lets go of the picture, and appearing fetches it again. The part chosen by
    // tex_rect must survive that.
    root->willDisappear();
    root->didDisappear();
    EXPECT_EQ(find<JImage>("whole")->getImage(), nullptr);
    root->willAppear();
    EXPECT_EQ(find<JImage>("part")->getImageRef().rect, (ofRectangle{4, 4, 3, 2}));
}

TEST_F(Pictures, areStretchedFittedCutAndMirroredAsAsked)
{
    load(R"(<Widget>
        <Image x="0" width="24" height="12" image="thirds.png"/>
        <Image x="50" width="24" height="12" image="thirds.png" content_mode="AspectFit"/>
        <Image x="100" width="24" height="12" image="thirds.png" content_mode="AspectFill"/>
        <Image x="150" width="24" height="12" image="thirds.png" flip_x="1"/>
        <Image x="200" width="24" height="12" image="thirds.png" content_mode="AspectFit" flip_x="1" flip_y="1"/>
        <Image x="250" width="24" height="12" image="thirds.png" tex_rect="8,8,4,4" color="80FFFFFF"/>
        <ImageScale9 x="0" y="50" width="60" height="30" image="thirds.png"/>
        <ImageScale9 x="100" y="50" width="60" height="7" image="thirds.png"/>
    </Widget>)");

    const ofRectangle whole = {0, 0, 12, 12};
    // In the order of the layout. The fitted square keeps scale 1 and is centred at 50 + (24 - 12)
    // / 2 = 56; the filling one takes scale 2 and sticks out by 6 above and below. Half alpha also
    // halves the colour channels. The frame leaves 60 - 2 * 4 = 52 by 30 - 2 * 4 = 22 for its
    // middle, but a height of 7 is less than two corners of 4, so there the picture is drawn in
    // one piece.
    const Drawn expected[] = {
        {{0, 0, 24, 12}, whole, 0xFFFFFFFF},                   // stretched
        {{56, 0, 12, 12}, whole, 0xFFFFFFFF},                  // fitted
        {{100, -6, 24, 24}, whole, 0xFFFFFFFF},                // filling
        {{150, 0, 24, 12}, {12, 0, -12, 12}, 0xFFFFFFFF},      // mirrored
        {{206, 0, 12, 12}, {12, 12, -12, -12}, 0xFFFFFFFF},    // turned
        {{250, 0, 24, 12}, {8, 8, 4, 4}, 0x80808080},          // a part, half seen
        {{0, 50, 4, 4}, {0, 0, 4, 4}, 0xFFFFFFFF},             // a frame, whose corners keep their size
        {{4, 50, 52, 4}, {4, 0, 4, 4}, 0xFFFFFFFF},
        {{56, 50, 4, 4}, {8, 0, 4, 4}, 0xFFFFFFFF},
        {{0, 54, 4, 22}, {0, 4, 4, 4}, 0xFFFFFFFF},
        {{4, 54, 52, 22}, {4, 4, 4, 4}, 0xFFFFFFFF},
        {{56, 54, 4, 22}, {8, 4, 4, 4}, 0xFFFFFFFF},
        {{0, 76, 4, 4}, {0, 8, 4, 4}, 0xFFFFFFFF},
        {{4, 76, 52, 4}, {4, 8, 4, 4}, 0xFFFFFFFF},
        {{56, 76, 4, 4}, {8, 8, 4, 4}, 0xFFFFFFFF},
        {{100, 50, 60, 7}, whole, 0xFFFFFFFF},    // no room for corners
    };
    const std::vector<Drawn> drawn = listDrawn();
    ASSERT_EQ(drawn.size(), std::size(expected));
    // Sources are compared relative to the first piece, which shows the whole picture unmirrored,
    // so its corner is the picture's corner. The size check above also makes sure that there is a
    // first piece.
    const ofRectangle& texture = drawn[0].source;
    for (size_t i = 0; i < drawn.size(); ++i)
    {
        const auto& [place, source, color] = drawn[i];
        EXPECT_EQ(place, expected[i].place) << i;
        EXPECT_EQ((ofRectangle{source.x - texture.x, source.y - texture.y, source.width, source.height}),
                  expected[i].source)
            << i;
        EXPECT_EQ(color, expected[i].color) << i;
    }
}

TEST_F(Pictures, coverTheWholeWindowAsABackground)
{
    load(R"(<Widget><BkgImage name="b" image="/thirds.png"/></Widget>)");
    const JImage* background = find<JImage>("b");
    EXPECT_EQ(background->getRect(), (ofRectangle{0, 0, width, height}));
    // The window grows by 200, half of it above the design, hence y = -100. The background follows
    // on the event.
    ScreenMetrics::instance().fit(width, height + 200);
    sendEvent("event_screen_resized");
    EXPECT_EQ(background->getRect(), (ofRectangle{0, -100, width, height + 200}));
    ScreenMetrics::instance().fit(width, height);
}

TEST_F(Pictures, keepTheirShapeAsABackgroundThatFillsTheDesign)
{
    load(R"(<Widget><BkgImage image="/backgrounds/night.png"/></Widget>)");
    const std::vector<Drawn> before = listDrawn();
    // One piece is required, so that two empty lists cannot pass as equal below.
    ASSERT_EQ(before.size(), 1);
    ScreenMetrics::instance().fit(width, height + 200);
    sendEvent("event_screen_resized");
    EXPECT_EQ(listDrawn(), before);
    ScreenMetrics::instance().fit(width, height);
}

TEST_F(Pictures, canFollowAPropertyOfTheGame)
{
    struct Quest : PlayedGame
    {
        std::string getProperty(const std::string& name, const std::string& fallback) const override
        {
            // Only "map" is known to this game, so "b" gets the fallback and keeps the width of
            // its own image, 12.
            return name == "map" ? "icons/quest.png" : fallback;
        }
    } played;
    load(R"(<Widget><DynamicImage name="a" image="/thirds.png" property="map"/>
        <DynamicImage name="b" image="/thirds.png" property="none"/></Widget>)");
    EXPECT_EQ(find<JImage>("a")->getRect().width, 40);
    EXPECT_EQ(find<JImage>("b")->getRect().width, 12);
}
