/*
 * Tests buttons and their relatives through touches on loaded layouts: plain buttons, check
 * buttons, radio buttons and tabs. The fixture is command handler, button delegate and event
 * listener in one, and writes what reaches it into a single log. Comparing that log checks the
 * order of effects as well as their presence.
 */
#include "core/TestEar.h"
#include "ui/TestScreen.h"
#include "ui/widgets/JRadioButton.h"
#include "ui/widgets/TabWidget.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

class Buttons : public TestScreen, public CommandHandler, public JButtonDelegate
{
protected:
    // Layouts reach this object by handler="test".
    Buttons() { getCommandHandlerRegistry()["test"] = this; }

    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override
    {
        log.push_back(name + ":" + (params.empty() ? "" : params[0]));
        // Drops the layouts while the click that sent the command is still being worked off.
        if (name == "close")
            layouts.releaseAllExcept(nullptr);
        return true;
    }
    void buttonClicked(JButton* button) override { log.push_back("clicked " + button->getName()); }

    // Empties the log too, so that a check sees just what happened since the previous one.
    std::vector<std::string> takeLog() { return std::exchange(log, {}); }
    std::vector<std::string> log;
    // Stands after `log` because its callback writes there; it is also destroyed first.
    Ear ear{{"event_test", "e_user_interaction"}, [this](const Event& event) { log.push_back(event.name); }};
};

}

// The order is fixed: commands, events, the delegate, and e_user_interaction last. The delegate is
// set at the root and still hears of the button inside.
TEST_F(Buttons, doAllThatTheirLayoutSaysWhenClicked)
{
    load(R"(<Widget><Button name="b" x="10" y="10" width="100" height="50">
        <Click cmd="first" param="a" handler="test"/><Click cmd="second" handler="test" tag="reset"/>
        <Event id="event_test">{"page": "x"}</Event><Message name="list" value="hello"/><Message name="half"/>
    </Button></Widget>)");
    auto* button = find<JButton>("b");
    root->setButtonDelegate(this, true);

    click(50, 30);
    EXPECT_THAT(takeLog(), ElementsAre("first:a", "second:", "event_test", "clicked b", "e_user_interaction"));
    EXPECT_EQ(messageQueue.getMessage("list"), "hello");

    // With a commandTag, of the commands just those with the same tag run; the event goes out as
    // before.
    button->commandTag = "reset";
    button->click();
    EXPECT_THAT(takeLog(), ElementsAre("second:", "event_test", "clicked b", "e_user_interaction"));

    EXPECT_FALSE(root->touchDown({200, 30}));
    root->touchDown({50, 30});
    // Leaving the button gives up the press for good, so coming back and letting go there is no
    // click.
    root->touchMoved({200, 30});    // away: let go
    root->touchMoved({50, 30});
    root->touchUp({50, 30});
    button->enabled = false;
    EXPECT_FALSE(root->touchDown({50, 30}));
    EXPECT_THAT(takeLog(), ElementsAre());
}

// The second command must still run after the first has released the layout, so the button has to
// outlive its click. The layout is gone after the next frame.
TEST_F(Buttons, mayCloseTheScreenTheyStandOn)
{
    show("Menu", R"(<Layout><Button width="100" height="50"><Click cmd="close" handler="test"/>
        <Click cmd="next" handler="test"/></Button></Layout>)");
    FakeScreens::click({50, 30});
    EXPECT_THAT(takeLog(), ElementsAre("close:", "next:", "e_user_interaction"));
    frame();
    EXPECT_EQ(getCurrentLayout(), nullptr);
}

TEST_F(Buttons, shrinkBrightenAndShowTheirStates)
{
    load(R"(<Widget><Button name="b" x="100" y="100" image="/interface/button_blue_230x64.png">
        <State name="pressed" image="/interface/button_230x64.png"/>
        <State name="disabled" image="/interface/dot.png"/><State image="/interface/dot_on.png"/>
    </Button></Widget>)");
    auto* button = find<JButton>("b");
    // The layout names no size, so the button takes that of its picture, 230 by 64.
    EXPECT_EQ(button->getRect(), (ofRectangle{100, 100, 230, 64}));
    const std::vector<Drawn> up = listDrawn();
    ASSERT_EQ(up.size(), 1);
    EXPECT_EQ(up[0].place, button->getRect());

    movePointer(215, 125);
    update(100, 5);
    const std::vector<Drawn> bright = listDrawn();
    ASSERT_EQ(bright.size(), 2);
    EXPECT_EQ(bright[0], up[0]);
    // Under the pointer the same picture is drawn a second time, with 0x4C, about 30 percent, in
    // each colour and no alpha.
    EXPECT_EQ(bright[1], (Drawn{up[0].place, up[0].source, 0x004C4C4C})) << "its own light";
    // Sets the position without sending a move, so the button has to notice in its update that the
    // pointer has left.
    pointer = {0, 0};    // gone without a word
    update(100, 6);
    EXPECT_EQ(listDrawn(), up);

    root->touchDown({215, 125});
    update(20, 5);
    EXPECT_FLOAT_EQ(button->pressScale.x, 0.95f);
    EXPECT_EQ(button->getImageRef().image, button->getStateImage("pressed"));
    // The drawn width shrinks to 0.95 * 230 = 218.5.
    EXPECT_NEAR(listDrawn().at(0).place.width, 0.95f * 230, 0.01f);
    root->touchUp({215, 125});
    update(20, 20);
    EXPECT_EQ(button->pressScale.x, 1);
    EXPECT_EQ(listDrawn(), up);

    button->setState("disabled");
    EXPECT_EQ(button->getImageRef().image, button->getStateImage("disabled"));
    // A state outlasts hiding and showing the screen again.
    root->willDisappear();
    root->didDisappear();
    root->willAppear();
    EXPECT_EQ(button->getImageRef().image, button->getStateImage("disabled"));
    // A state without a picture keeps the one shown before, here that of "disabled", and doesn't
    // go back to the normal one.
    button->setState("selected");    // no picture of its own
    EXPECT_EQ(button->getImageRef().image, button->getStateImage("disabled"));
    button->setState("");
    EXPECT_EQ(button->getImageRef().image, button->getImage());
}

// The overlay is a child that exists while the button is pressed. It is the first child, so that
// the text is drawn above it, and it goes wherever the finger is lifted.
TEST_F(Buttons, canLayAPictureOverThemselvesWhilePressed)
{
    load(R"(<Widget><Button name="b" image="/interface/button_blue_230x64.png" pressed="/interface/button_230x64.png">
        <Text text="x" font="button"/></Button></Widget>)");
    auto* button = find<JButton>("b");
    const auto overlay = [&] { return button->findChild("pressed"); };
    for (const ofPoint release : {ofPoint{50, 30}, ofPoint{500, 30}})
    {
        EXPECT_EQ(overlay(), nullptr);
        root->touchDown({50, 30});
        ASSERT_NE(overlay(), nullptr);
        EXPECT_EQ(overlay()->getRect(), button->getBounds());
        EXPECT_EQ(button->getChildren().front(), overlay());
        root->touchMoved(release);
        root->touchUp(release);
    }
    root->touchDown({50, 30});
    // Hiding the screen in the middle of a press must remove the overlay too, as no touchUp
    // follows.
    root->willDisappear();
    root->didDisappear();
    EXPECT_EQ(overlay(), nullptr);
}

TEST_F(Buttons, checkButtonsAskBeforeTheyChange)
{
    struct : JCheckButtonDelegate
    {
        // Keeps the callback instead of calling it, so the test can look at the button while it
        // waits for the answer.
        void confirmChange(JCheckButton*, std::function<void(bool)> complete) override { answer = complete; }
        std::function<void(bool)> answer;
    } delegate;
    load(R"(<Widget><CheckButton name="c" width="100" height="50"><Widget name="on"/><Widget name="off"/></CheckButton>
        </Widget>)");
    auto* button = find<JCheckButton>("c");
    Widget *on = button->findChild("on"), *off = button->findChild("off");

    click(50, 30);    // nobody to ask
    EXPECT_EQ(button->state, JCheckButton::On);
    EXPECT_TRUE(on->isVisible() && !off->isVisible());

    button->checkDelegate = &delegate;
    // The refusal comes first and leaves the button on, so the second round can start from the
    // same state.
    for (const bool accepted : {false, true})
    {
        click(50, 30);
        EXPECT_EQ(button->state, JCheckButton::TurningOff);
        EXPECT_TRUE(on->isVisible());
        // While it waits, the old picture stays at half strength and further touches are refused.
        EXPECT_NEAR(on->getAlpha(), 0.5f, 0.01f);
        EXPECT_FALSE(root->touchDown({50, 30}));
        delegate.answer(accepted);
        EXPECT_EQ(button->state, accepted ? JCheckButton::Off : JCheckButton::On);
        EXPECT_EQ(on->getAlpha(), 1);
        // A repeated answer must have no effect.
        delegate.answer(accepted);    // once too often
    }
    EXPECT_TRUE(off->isVisible() && !on->isVisible());

    root->touchDown({50, 30});
    root->touchUp({500, 30});
    EXPECT_EQ(button->state, JCheckButton::Off) << "let go outside";
    button->readOnly = true;
    EXPECT_FALSE(root->touchDown({50, 30}));

    button->readOnly = false;
    click(50, 30);
    // The button is gone when the answer arrives, so the callback has to cope without it.
    root->removeAllChildren();
    delegate.answer(true);    // to nobody
}

// A group counts within its layout name: "c" shares "s" but not "g" and keeps its state. A button
// that is on takes no touch, so a click can't leave the group without a choice.
TEST_F(Buttons, ofARadioGroupOnlyOneIsOn)
{
    load(R"(<Widget><RadioButton name="a" layout="s" group="g" width="50" height="50"/>
        <RadioButton name="b" layout="s" group="g" x="50" width="50" height="50"/>
        <RadioButton name="c" layout="s" group="other" x="100" width="50" height="50"/></Widget>)");
    const auto isOn = [&](const char* name) { return find<JRadioButton>(name)->state == JCheckButton::On; };
    click(125, 25);
    click(25, 25);
    EXPECT_TRUE(isOn("a") && !isOn("b") && isOn("c"));
    EXPECT_FALSE(root->touchDown({25, 25}));
    click(75, 25);
    EXPECT_TRUE(!isOn("a") && isOn("b") && isOn("c"));
}

TEST_F(Buttons, ofTabsOneIsSelected)
{
    // The first child is a plain Widget, to show that the first button is selected and not the
    // first child.
    load(
        R"(<Widget><TabWidget name="tabs"><Widget/><Button name="a" x="0" width="50" height="50"><Click cmd="a" handler="test"/></Button>
        <Button name="b" x="50" width="50" height="50"><Click cmd="b" handler="test"/></Button></TabWidget></Widget>)");
    const auto selected = [&] { return find<JButton>("a")->getState() + "/" + find<JButton>("b")->getState(); };
    EXPECT_EQ(selected(), "selected/");
    click(75, 25);
    EXPECT_EQ(selected(), "/selected");
    click(75, 25);    // it is already
    root->willAppear();
    EXPECT_EQ(selected(), "selected/");
    // Selecting the first tab on appearing runs its commands like a click, hence "a:" at both
    // ends; the second click on "b" adds nothing.
    EXPECT_THAT(takeLog(),
                ElementsAre("a:", "e_user_interaction", "b:", "e_user_interaction", "a:", "e_user_interaction"));
}
