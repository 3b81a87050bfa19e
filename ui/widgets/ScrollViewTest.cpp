/*
 * Drives a view through its root widget with touches, wheel turns, events and messages, and checks
 * where the content comes to rest and which buttons were clicked. Time passes only through
 * update(), given the length of a frame and how many of them, so the expected distances can be
 * worked out from the friction.
 */
#include "ui/widgets/ScrollView.h"

#include "core/Strings.h"
#include "ui/TestScreen.h"
#include "ui/widgets/EditWidget.h"
#include "ui/widgets/JButton.h"

namespace
{

// Ten items of 100 units in a view of 300.
class Scrolling : public TestScreen, public JButtonDelegate
{
protected:
    // The view covers x from 50 to 150, which is why the touches below are made at 100. The
    // buttons are named "0" to "9", and each holds a widget "part" with its number.
    ScrollView& loadView(const std::string& attributes = "")
    {
        std::string items;
        for (int i = 0; i < 10; ++i)
            items += formatString(R"(<Button name="%d" width="100" height="100"><Widget name="part%d"/></Button>)", i, i);
        load("<Widget><ScrollView name=\"list\" x=\"50\" width=\"100\" height=\"300\" " + attributes + ">" + items +
             "</ScrollView></Widget>");
        view = find<ScrollView>("list");
        view->setButtonDelegate(this, true);
        return *view;
    }
    void buttonClicked(JButton* button) override { clicked += button->getName(); }

    Widget* item(const char* name) { return view->findChild(name); }
    // The parent of an item is the inner content. Its y is 0 at the start and -700 at the end.
    float position() { return item("0")->getParent()->getRect().y; }
    // No time passes during this drag, so it leaves no speed and the list stays where it was let
    // go.
    void drag(float from, float to)
    {
        root->touchDown({100, from});
        root->touchMoved({100, to});
        root->touchUp({100, to});
    }

    ScrollView* view = nullptr;
    std::string clicked;
};

}

TEST_F(Scrolling, itemsStandInAColumnOrARow)
{
    loadView("y_offset=\"20\"");
    EXPECT_EQ(item("0")->getRect().y, 20);
    // 20 of offset and nine items of 100 before it; without item 3 it is 820.
    EXPECT_EQ(item("9")->getRect(), (ofRectangle{0, 920, 100, 100}));
    item("3")->setVisible(false);
    sendEvent("event_scrollview_content_changed");
    update(16);
    EXPECT_EQ(item("9")->getRect().y, 820);

    loadView("scroll=\"horizontal\"");
    EXPECT_EQ(item("9")->getRect(), (ofRectangle{900, 0, 100, 100}));
    const Widget* content = item("0")->getParent();
    view->removeAllChildren();
    // No update() comes in between, as it would widen the empty content to the view again.
    view->fitToChildren(true);
    EXPECT_EQ(content->getRect().width, 0);

    load(R"(<Widget><ScrollView width="300" height="300"><Widget name="a" anchor="CH" width="100" height="50"/>
        <Widget name="b" anchor="CH" width="200" height="50"/></ScrollView></Widget>)");
    update(16);
    // In the 300 units of the view the middle puts a width of 100 at 100 and one of 200 at 50,
    // while the stacking still decides y.
    EXPECT_EQ(find<Widget>("a")->getPosition(), (ofPoint{100, 0}));
    EXPECT_EQ(find<Widget>("b")->getPosition(), (ofPoint{50, 50}));
}

TEST_F(Scrolling, aTapClicksAndADragScrolls)
{
    loadView();
    drag(50, 50);
    // Six units are below the limit for a tap, so button 1 is clicked although the list moves to
    // -6.
    drag(150, 144);    // the hand may shake a little
    EXPECT_EQ(clicked, "01");
    update(16, 100);
    clicked.clear();

    root->touchDown({100, 250});
    EXPECT_TRUE(static_cast<JButton*>(item("2"))->isPressed());
    root->touchMoved({100, 200});
    EXPECT_FALSE(static_cast<JButton*>(item("2"))->isPressed());
    // The 6 from the shaky tap and 50 from this drag.
    EXPECT_EQ(position(), -56);
    root->touchUp({100, 200});
    EXPECT_EQ(clicked, "");
    drag(60, 60);
    // At -56 a touch at 60 falls on 116 in the content, which is in button 1.
    EXPECT_EQ(clicked, "1") << "where it is now";
}

TEST_F(Scrolling, rollsOnComesBackAndStaysInside)
{
    loadView();
    root->touchDown({100, 250});
    root->touchMoved({100, 240});
    // Makes the next move a step of its own: 30 units in 50 ms.
    update(50);
    root->touchMoved({100, 210});    // 600 units a second
    root->touchUp({100, 210});
    update(10, 100);
    // The 40 dragged, then one second of rolling, in which 97 % of 600 / 3.5066 is covered.
    EXPECT_NEAR(position(), -40 - 166, 1);

    // From -206 by 280 to 74. Each frame then halves what is too much.
    drag(10, 290);    // 74 too far
    EXPECT_NEAR(position(), 74, 1);
    update(16);
    EXPECT_NEAR(position(), 37, 1);
    update(16, 20);
    EXPECT_EQ(position(), 0);

    root->touchDown({100, 250});
    root->touchMoved({100, 240});
    update(50);
    root->touchMoved({100, 210});
    // Ten seconds without a move bring the speed down to 3 units a second, which rolls less than a
    // unit.
    update(100, 100);    // held still
    root->touchUp({100, 210});
    update(10, 100);
    EXPECT_NEAR(position(), -40, 2);

    loadView("force_border=\"1\"");
    drag(10, 100);
    EXPECT_EQ(position(), 0);
    // Five drags of 280 would reach -1400, but the border holds at 300 - 1000.
    for (int i = 0; i < 5; ++i)
        drag(290, 10);
    EXPECT_EQ(position(), -700);
}

TEST_F(Scrolling, theWheelTurnsWhatLiesUnderThePointer)
{
    loadView();
    pointer = {100, 100};
    // The list is at its start, so the turn is taken but moves nothing.
    EXPECT_TRUE(root->mouseScrolled({0, -120}));
    update(16, 200);
    EXPECT_EQ(position(), 0);
    EXPECT_TRUE(root->mouseScrolled({0, 120}));
    update(16, 200);
    EXPECT_NEAR(position(), -120, 1);
    pointer = {500, 100};
    EXPECT_FALSE(root->mouseScrolled({0, 120}));

    loadView("scroll=\"hor\"");
    pointer = {100, 100};
    // A row takes the vertical turn as its own when there is no sideways one.
    EXPECT_TRUE(root->mouseScrolled({0, 120}));
    update(16, 200);
    EXPECT_NEAR(item("0")->getParent()->getRect().x, -120, 1);
}

TEST_F(Scrolling, theArrowToWhatLiesBelowKeepsItsColours)
{
    addPicture("own_arrow.png", 20, 20);
    loadView(R"(arrow_image_down="/own_arrow.png")");
    const Drawn arrow = listDrawn().back();
    // Centred in the view, 50 + (100 - 20) / 2, and 5 units above its lower edge, 300 - 20 - 5. It
    // comes last as it is drawn after the items.
    EXPECT_EQ(arrow.place, (ofRectangle{90, 275, 20, 20}));
    EXPECT_EQ(arrow.color, 0xFFFFFFFF);
}

TEST_F(Scrolling, aFieldInTheListCanBeTypedIn)
{
    load(R"(<Widget><ScrollView width="300" height="300"><EditWidget name="edit" width="200" height="40" font="button"/>
        </ScrollView></Widget>)");
    click(20, 20);
    for (const int key : {'A', 'd', 'a'})
    {
        root->keyPressed(key);
        root->keyReleased(key);
    }
    update(1000);
    EXPECT_EQ(find<EditWidget>("edit")->getText(), "Ada");
}

TEST_F(Scrolling, aMessageBringsAnItemIntoSight)
{
    // "part4" lies inside button 4, so the view scrolls to the button. Item 9 would need -900, but
    // the list ends at -700.
    const struct
    {
        const char* message;
        float position;
    } cases[] = {{R"({"scrollID": "list", "itemID": "4"})", -400},
                 {R"({"itemID": "part4"})", -400},
                 {R"({"itemID": "9"})", -700},    // there is nothing below it
                 {R"({"scrollID": "other", "itemID": "4"})", 0},
                 {R"({"itemID": "none"})", 0}};
    for (const auto& [message, expected] : cases)
    {
        // The message has to be there before the view is loaded, as it is read when the view
        // appears.
        messageQueue.addMessage("q_scroll_to_element", message);
        loadView();
        update(16, 300);
        EXPECT_NEAR(position(), expected, 1) << message;
        EXPECT_FALSE(messageQueue.hasMessage("q_scroll_to_element"));
    }
    // An empty itemID must not find this nameless item, or the list would roll to -500.
    item("5")->setName("");    // and nothing is asked for
    root->willAppear();
    update(16, 300);
    EXPECT_EQ(position(), 0);
}
