/*
 * Checks what a tree of widgets puts on the screen: which of them are drawn, in which colour and
 * where. Each test hangs white squares below a plain root, sets colours, clips or transforms, and
 * compares the entries of listDrawn(), which come in drawing order with a parent before its
 * children.
 */
#include "ui/TestScreen.h"

namespace
{

// A white square.
class Square : public Widget
{
public:
    explicit Square(const ofRectangle& rect) { setRect(rect); }
    void drawContent() override
    {
        ofSetHexColor(0xFFFFFFFF);
        ofRect(0, 0, getBounds().width, getBounds().height);
    }
};

class WidgetDrawing : public TestScreen
{
protected:
    WidgetDrawing() { root = std::make_unique<Widget>(); }
};

}

TEST_F(WidgetDrawing, colourAndAlphaMultiplyDownTheTree)
{
    root->setColor(0xFF80FF00);
    Widget* page = root->adopt(std::make_unique<Widget>());
    page->setAlpha(0.5f);
    page->adopt(std::make_unique<Square>(ofRectangle{0, 0, 10, 10}))->setColor(0xFF80FFFF);
    page->adopt(std::make_unique<Square>(ofRectangle{20, 0, 10, 10}))->setVisible(false);
    root->adopt(std::make_unique<Square>(ofRectangle{40, 0, 10, 10}));
    root->adopt(std::make_unique<Square>(ofRectangle{40, 0, 5, 10}))->additiveBlending = true;

    const std::vector<Drawn> drawn = listDrawn();
    ASSERT_EQ(drawn.size(), 3) << "one is hidden";
    // Red is 0x80 times 0x80, about 0x40, halved to 0x20 by the page's alpha; green goes from FF
    // to 7F. So alpha is expected in the colour channels too.
    EXPECT_EQ(drawn[0].color, 0x7F207F00);
    EXPECT_EQ(drawn[1].color, 0xFF80FF00);
    // An additive widget keeps its colour channels and reports alpha 0.
    EXPECT_EQ(drawn[2].color, 0x0080FF00) << "light";
}

TEST_F(WidgetDrawing, clipsNestAndCanBeEscaped)
{
    Widget* window = root->adopt(std::make_unique<Square>(ofRectangle{100, 100, 100, 100}));
    window->clipMode = Widget::ClipToBounds;
    Widget* pane = window->adopt(std::make_unique<Widget>());
    pane->setRect({50, 50, 100, 100});
    pane->clipMode = Widget::ClipToRect;
    // The pane begins at 150, 150, so this spans 150 to 180 across and 150 to 250 down; the window
    // ends at 200, which leaves 30 by 50.
    pane->clipRect = {0, 0, 30, 100};
    pane->adopt(std::make_unique<Square>(ofRectangle{0, 0, 100, 100}))->setColor(0xFFFF0000);
    Widget* free = pane->adopt(std::make_unique<Square>(ofRectangle{-100, 0, 10, 10}));
    free->clipMode = Widget::Unclipped;

    const std::vector<Drawn> drawn = listDrawn();
    ASSERT_EQ(drawn.size(), 3);
    EXPECT_EQ(drawn[0].place, (ofRectangle{100, 100, 100, 100}));
    EXPECT_EQ(drawn[1].place, (ofRectangle{150, 150, 30, 50})) << "cut by its own rectangle and by the window";
    EXPECT_EQ(drawn[2].place, (ofRectangle{50, 150, 10, 10})) << "free";
}

TEST_F(WidgetDrawing, widgetsTurnAndGrowAboutTheirPivot)
{
    Widget* bar = root->adopt(std::make_unique<Square>(ofRectangle{100, 100, 40, 10}));
    bar->transform.setRotation(90);
    Widget* hand = root->adopt(std::make_unique<Square>(ofRectangle{200, 100, 10, 10}));
    hand->transform.setPivot({0, 0, 0});
    hand->setScale(3);

    const std::vector<Drawn> drawn = listDrawn();
    ASSERT_EQ(drawn.size(), 2);
    // The centre 120, 105 stays where it is, so 40 by 10 becomes 10 by 40 from 115, 85.
    EXPECT_EQ(drawn[0].place, (ofRectangle{115, 85, 10, 40}));
    EXPECT_EQ(drawn[1].place, (ofRectangle{200, 100, 30, 30}));
}
