#include "ui/JMessageBox.h"
#include "ui/TestScreen.h"
#include "ui/widgets/Label.h"
#include "ui/widgets/PriceTag.h"

#include <gmock/gmock.h>

namespace
{

// The game's own message box over an empty screen.
class MessageBoxes : public TestScreen, public DialogDelegate
{
protected:
    MessageBoxes() { show("Game"); }

    JMessageBox* ask(const std::string& message, const std::string& price = "", int buttonCount = 2)
    {
        JMessageBox* box = boxes.acquire();
        box->setField(JMessageBox::Message, message);
        box->setField(JMessageBox::LeftText, "Yes");
        box->setField(JMessageBox::MiddleText, "Good");
        box->setField(JMessageBox::RightText, "No");
        box->setPrice(price);
        box->buttonCount = buttonCount;
        dialogs.showDialog(box, this, this, 0);
        frames(20);
        return box;
    }
    void clickButton(JMessageBox* box, const char* button) { FakeScreens::click(getCentre(*box->findChild(button))); }
    static ofPoint getCentre(const Widget& widget)
    {
        return widget.getGlobalTransform().transformPoint(widget.getBounds().getCenter());
    }
    void dialogClosed(Dialog* dialog, DialogTag) override
    {
        results.push_back(static_cast<JMessageBox*>(dialog)->getResult());
    }

    std::vector<int> results;
};

}

TEST_F(MessageBoxes, areAsHighAsTheirText)
{
    const auto getPlace = [this](const std::string& message)
    {
        JMessageBox* const box = ask(message);
        const ofRectangle frame = box->findChild("frame")->getRect(), button = box->findChild("left")->getRect();
        EXPECT_LT(button.y + button.height, frame.y + frame.height);
        const ofRectangle place = box->getRect();
        box->dismiss();
        frames(20);
        return place;
    };
    const ofRectangle low = getPlace("?"), high = getPlace("First.\nSecond.\nThird.\nFourth.\nFifth.");
    EXPECT_GT(high.height, low.height + 100);
    EXPECT_EQ(high.getCenter(), low.getCenter());
    EXPECT_EQ(getPlace("?"), low);
}

TEST_F(MessageBoxes, tellWhichButtonWasClicked)
{
    const struct
    {
        const char* button;
        int buttonCount, result;
    } cases[] = {{"left", 2, 1}, {"middle", 3, 2}, {"middle", 1, 2}, {"right", 2, 3}, {"close", 2, 4}};
    for (const auto& [button, buttonCount, result] : cases)
    {
        JMessageBox* box = ask("Do you want to?", "", buttonCount);
        float end = 0;
        int shown = 0;
        for (const char* name : {"left", "middle", "right"})
        {
            const Widget* each = box->findChild(name);
            if (!each->isVisible())
                continue;
            ++shown;
            EXPECT_GT(each->getRect().x, end) << name << " of " << buttonCount;
            end = each->getRect().x + each->getRect().width;
        }
        EXPECT_EQ(shown, buttonCount);
        clickButton(box, button);
        clickButton(box, "close");    // too late
        frames(20);
        EXPECT_THAT(results, testing::ElementsAre(result)) << button;
        results.clear();
        frame(1000);    // the next press is no part of a double click
    }
    ask("?")->dismiss();
    frames(20);
    EXPECT_THAT(results, testing::ElementsAre(4));
}

TEST_F(MessageBoxes, keepTheirShadeWhenTheAnswerBeforeThemLeadsToAnotherScreen)
{
    define("Garden");
    struct : DialogDelegate
    {
        void dialogClosed(Dialog*, DialogTag) override { screens->changeLayout("Garden"); }
        FakeScreens* screens;
    } way;
    way.screens = this;
    dialogs.showDialog(boxes.acquire(), this, &way, 0);
    JMessageBox* const next = boxes.acquire();
    dialogs.showDialog(next, this, this, 0);
    frames(20);
    dialogs.getCurrentDialog()->close();
    frames(40);
    ASSERT_EQ(getCurrentLayoutName(), "Garden");
    ASSERT_EQ(dialogs.getCurrentDialog(), next);
    EXPECT_EQ(getCurrentLayout()->getChildren().size(), 1);
    next->close();
    frames(20);
    EXPECT_TRUE(getCurrentLayout()->getChildren().empty());
}

TEST_F(MessageBoxes, takeOverFromAButtonThatIsHeldDown)
{
    Layout* screen = show("Menu", "<Layout><Button name='b' width='50' height='50'/></Layout>");
    auto* button = screen->findChildOf<JButton>("b");
    touchDown({25, 25});
    EXPECT_TRUE(button->isPressed());
    ask("Look!")->close();
    touchUp({25, 25});
    EXPECT_FALSE(button->isPressed());
    frames(20);

    JMessageBox* ofScreen = boxes.acquire();
    screen->dialogManager.showDialog(ofScreen, screen, this, 0);
    frames(20);
    button = ofScreen->findChildOf<JButton>("close");
    touchDown(getCentre(*button));
    EXPECT_TRUE(button->isPressed());
    ask("Look there!");
    EXPECT_FALSE(button->isPressed());
}

TEST_F(MessageBoxes, openInTheFrameOfTheClickSoThatASecondOneFindsThem)
{
    struct : JButtonDelegate
    {
        std::function<void()> act;
        void buttonClicked(JButton*) override { act(); }
    } asker;
    int questions = 0;
    asker.act = [&]
    {
        ++questions;
        dialogs.showDialog(boxes.acquire(), this, this, 0);
    };
    show("Menu", "<Layout><Button name='b' width='50' height='50'/></Layout>")->findChildOf<JButton>("b")->delegate =
        &asker;
    for (int i = 0; i < 2; ++i)
    {
        FakeScreens::click({25, 25});
        frame();
    }
    EXPECT_EQ(questions, 1);
}

TEST_F(MessageBoxes, answerAtOnceWhenTheirScreenLeaves)
{
    Layout* screen = getCurrentLayout();
    JMessageBox* box = boxes.acquire();
    box->setTexts("Go on?", "Yes", "No");
    screen->dialogManager.showDialog(box, screen, this, 0);
    frames(20);
    define("Next");
    clickButton(box, "left");
    changeLayout("Next");
    frame();
    EXPECT_THAT(results, testing::ElementsAre(JMessageBox::LeftButton));
    EXPECT_EQ(ask("There?"), box) << "ready for another question";
    EXPECT_EQ(box->getParent(), &rootWidget);
}

TEST_F(MessageBoxes, darkenTheScreenWhileTheyAreShown)
{
    JMessageBox* box = ask("!");
    const WidgetList& children = getCurrentLayout()->getChildren();
    ASSERT_EQ(children.size(), 1u);
    EXPECT_EQ(children[0]->getRect(), (ofRectangle{0, 0, 1366, 768}));
    EXPECT_EQ(children[0]->getAlpha(), 1);
    box->close();
    frame(50);
    EXPECT_NEAR(children[0]->getAlpha(), 0.5f, 0.01f);
    frames(20);
    EXPECT_TRUE(children.empty());
}

TEST_F(MessageBoxes, standInTheMiddleOfTheScreenEvenWhenOneFollowsAnother)
{
    JMessageBox* first = ask("First");
    first->close();
    ask("Second");
    EXPECT_EQ(first->getRect().getCenter().x, width / 2);
    EXPECT_EQ(dialogs.getCurrentDialog()->getRect().getCenter().x, width / 2);

    write("lower.xml", "<MessageBox xml='message_box/message_box.xml' y='300'/>");
    JMessageBox* lower = boxes.acquire("lower.xml");
    lower->willAppear();
    EXPECT_EQ(lower->getRect().getCenter().x, width / 2);
    EXPECT_EQ(lower->getRect().y, 300);
    lower->finishClose();
}

TEST_F(MessageBoxes, haveThePriceOnTheButtonThatPaysIt)
{
    JMessageBox* const box = ask("Shall I wrap it up?", "250");
    const auto getPlace = [&](const char* name)
    {
        const Widget& part = *box->findChild("left")->findChild(name, true);
        ofRectangle place = part.getRect();
        for (const Widget* parent = part.getParent(); parent->getName() != "left"; parent = parent->getParent())
            place.x += parent->getRect().x;
        return place;
    };
    const ofRectangle caption = getPlace("left_text"), price = getPlace("price");
    EXPECT_GE(price.x, caption.x + caption.width);
    EXPECT_NEAR(caption.x + price.x + price.width, box->findChild("left")->getRect().width, 2) << "both in the middle";
    EXPECT_FALSE(box->findChild("message_field")->findChild("price")->isVisible());
}

TEST_F(MessageBoxes, centreTheirMessageTogetherWithWhatTheyGive)
{
    JMessageBox* box = ask("One line");
    const Widget* field = box->findChild("message_field");
    const auto getPlace = [&](const char* name) { return box->findChild(name, true)->getRect(); };
    EXPECT_FALSE(box->findChild("price", true)->isVisible());
    EXPECT_NEAR(getPlace("message").getCenter().y, field->getRect().height / 2, 0.01);
    box->close();
    frames(20);

    EXPECT_EQ(ask("One line\nand another", "20", 1), box) << "the same box again";
    const ofRectangle message = getPlace("message");
    const ofRectangle price = getPlace("price");
    EXPECT_TRUE(box->findChild("price", true)->isVisible());
    EXPECT_GT(price.y, message.y + message.height);
    EXPECT_NEAR((message.y + price.y + price.height) / 2, field->getRect().height / 2, 0.01);
    EXPECT_NEAR(price.getCenter().x, field->getRect().width / 2, 0.01);
    EXPECT_GE(message.y, 0);
}

TEST_F(MessageBoxes, shareBoxesOfOneLayoutUntilMemoryIsNeeded)
{
    JMessageBox* first = boxes.acquire();
    JMessageBox* second = boxes.acquire();
    JMessageBox* other = boxes.acquire("other.xml");
    EXPECT_NE(first, second);
    EXPECT_NE(first, other);
    boxes.release(first);
    boxes.release(first);
    EXPECT_EQ(boxes.acquire(), first);

    const WidgetPointer<JMessageBox> kept = first;
    const WidgetPointer<JMessageBox> freed = second;
    boxes.release(second);
    boxes.deleteFree();
    EXPECT_TRUE(kept);
    EXPECT_FALSE(freed);
}
