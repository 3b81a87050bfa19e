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
    draw();
    EXPECT_EQ(at(5, 5), 0x207F00);
    EXPECT_EQ(at(25, 5), 0x000000);
    EXPECT_EQ(at(47, 5), 0x80FF00);
    EXPECT_EQ(at(42, 5), 0xFFFF00);
}

TEST_F(WidgetDrawing, clipsNestAndCanBeEscaped)
{
    Widget* window = root->adopt(std::make_unique<Square>(ofRectangle{100, 100, 100, 100}));
    window->clipMode = Widget::ClipToBounds;
    Widget* pane = window->adopt(std::make_unique<Widget>());
    pane->setRect({50, 50, 100, 100});
    pane->clipMode = Widget::ClipToRect;
    pane->clipRect = {0, 0, 30, 100};
    pane->adopt(std::make_unique<Square>(ofRectangle{0, 0, 100, 100}))->setColor(0xFFFF0000);
    Widget* free = pane->adopt(std::make_unique<Square>(ofRectangle{-100, 0, 10, 10}));
    free->clipMode = Widget::Unclipped;
    draw();
    EXPECT_EQ(at(160, 160), 0xFF0000);
    EXPECT_EQ(at(160, 199), 0xFF0000);
    EXPECT_EQ(at(160, 201), 0x000000) << "cut by the window";
    EXPECT_EQ(at(185, 160), 0xFFFFFF) << "cut by its own rectangle";
    EXPECT_EQ(at(55, 155), 0xFFFFFF) << "free";
}

TEST_F(WidgetDrawing, widgetsTurnAndGrowAboutTheirPivot)
{
    Widget* bar = root->adopt(std::make_unique<Square>(ofRectangle{100, 100, 40, 10}));
    bar->transform.setRotation(90);
    Widget* hand = root->adopt(std::make_unique<Square>(ofRectangle{200, 100, 10, 10}));
    hand->transform.setPivot({0, 0, 0});
    hand->setScale(3);
    draw();
    EXPECT_EQ(at(120, 90), 0xFFFFFF);
    EXPECT_EQ(at(105, 105), 0x000000);
    EXPECT_EQ(at(228, 128), 0xFFFFFF);
    EXPECT_EQ(at(198, 98), 0x000000);
}
