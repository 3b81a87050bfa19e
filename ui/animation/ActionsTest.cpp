/*
 * Plays animations written as layout XML on a fake screen and checks the widget after given
 * stretches of time. The fixture's load shows a new layout holding a widget named box with an
 * AnimationController in it, play wraps a single effector in such a controller, and run advances
 * the screen by milliseconds. The tests then read the box, the controller's state or the events
 * heard. They cover single effectors, groups, chains and repeats, control by commands and events,
 * closing the screen from within a step, and keyframes.
 */
#include "core/JEvent.h"
#include "core/TestEar.h"
#include "ui/FakeScreens.h"
#include "ui/RegisterUi.h"
#include "ui/animation/AnimationController.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{

// Plays an animation on a widget of 100 x 100, as a layout file would have it.
class Actions : public testing::Test
{
protected:
    // Makes the element names used in the texts below known; without it they would be skipped as
    // unknown.
    Actions() { registerUiAnimations(); }

    void load(const std::string& controller)
    {
        // The running number gives each layout a name of its own, so a test can load several in
        // turn.
        screen = screens.show("S" + std::to_string(++count),
                              "<Layout><Widget name='box' x='10' y='20' width='100' height='100'>" + controller +
                                  "</Widget><Widget name='other' x='300'/></Layout>");
        // box and animation point into the layout just shown, so they have to be fetched anew at
        // each load.
        box = screen->findChild("box");
        for (Widget* child : box->getChildren())
            animation = dynamic_cast<AnimationController*>(child);
    }
    void play(const std::string& effector) { load("<AnimController>" + effector + "</AnimController>"); }
    void run(double ms) { screen->update(ms); }
    // Needs a controller found by load; a test that shows its own layout must not call this.
    bool isPlaying() const { return animation->getState() == AnimationController::Playing; }

    FakeScreens screens;
    Layout* screen = nullptr;
    Widget* box = nullptr;
    AnimationController* animation = nullptr;
    int count = 0;
};

}

TEST_F(Actions, changeAWidgetOverTimeAndEndExactly)
{
    // Values are read at 0, 500 and 1000 ms, with the box resting at x 10. In EfxMove, mode 't'
    // goes to 110 itself, while 'fto' starts at 5 and travels 100 further, to 105; 'tx' ignores
    // to_y. A move with a path to the other widget leaves the box at 10. EfxScale works about the
    // centre: at 0.5 the box is 50 wide and starts at 10 + 25 = 35.
    const struct
    {
        const char* effector;
        // Everything is compared as a double: a bool counts as 0 or 1, and a 32-bit colour fits
        // without loss.
        std::function<double(Widget&)> value;
        double atStart, inTheMiddle, atTheEnd;
    } cases[] = {
        {"<EfxMove mode='t' to_x='110' duration='1'/>", [](Widget& w) { return w.getRect().x; }, 10, 60, 110},
        {"<EfxMove mode='fto' from_x='5' to_x='100' duration='1'/>", [](Widget& w) { return w.getRect().x; }, 5, 55,
         105},
        {"<EfxMove mode='tx' to_x='1' to_y='1' duration='1'/>", [](Widget& w) { return w.getRect().y; }, 20, 20, 20},
        {"<move_left duration='1'/>", [](Widget& w) { return w.getRect().x; }, -100, -45, 10},
        {"<EfxMove path='../../other' to_x='100' duration='1'/>", [](Widget& w) { return w.getRect().x; }, 10, 10, 10},
        {"<EfxMoveSpline center='1' duration='1'><Point/><Point coor_x='100'/><Point coor_x='100' coor_y='100'/>"
         "</EfxMoveSpline>",
         [](Widget& w) { return w.getRect().x; }, -50, 50, 50},
        {"<EfxMoveSpline duration='1'><Point coor_x='7'/></EfxMoveSpline>", [](Widget& w) { return w.getRect().x; }, 7,
         7, 7},
        {"<EfxMoveSpline duration='1'/>", [](Widget& w) { return w.getRect().x; }, 10, 10, 10},
        {"<EfxAlpha from='0' duration='1'/>", [](Widget& w) { return w.getAlpha(); }, 0, 0.5, 1},
        {"<EfxAlphaAmp amp='0.5' duration='1'/>", [](Widget& w) { return w.getAlpha(); }, 1, 0.5, 1},
        {"<EfxScale from='0.5' duration='1'/>", [](Widget& w) { return w.getRect().x; }, 35, 22.5, 10},
        {"<EfxScaleXY from_x='0' to_x='2' duration='1'/>", [](Widget& w) { return w.transform.getScale().x; }, 0, 1, 2},
        {"<EfxScaleAmp amp='-1' duration='1'/>", [](Widget& w) { return w.transform.getScale().x; }, 1, 1, 1},
        {"<EfxRotate by='720' duration='1'/>", [](Widget& w) { return w.transform.getRotation(); }, 0, 0, 0},
        {"<EfxRotate by='-90' duration='1'/>", [](Widget& w) { return w.transform.getRotation(); }, 0, 315, 270},
        {"<EfxColor from='FF000000' to='FFFFFFFF' duration='1'/>", [](Widget& w) { return w.getColor(); }, 0xFF000000,
         0xFF7F7F7F, 0xFFFFFFFF},
        {"<EfxVisible visible='0' delay='0.9'/>", [](Widget& w) { return w.isVisible(); }, 1, 1, 0},
    };
    for (const auto& [effector, value, atStart, inTheMiddle, atTheEnd] : cases)
    {
        play(effector);
        // An update of no length puts the start values in place.
        run(0);
        EXPECT_NEAR(value(*box), atStart, 0.01) << effector;
        run(500);
        EXPECT_NEAR(value(*box), inTheMiddle, 0.01) << effector;
        run(500);
        EXPECT_NEAR(value(*box), atTheEnd, 0.05) << effector;
        // The end falls in the very update that reaches 1000 ms, not in the one after.
        EXPECT_FALSE(isPlaying()) << effector;
    }
}

TEST_F(Actions, beginWhereAnAnchorHasPutTheirWidget)
{
    const struct
    {
        const char* effector;
        // The screen is 1366 wide, so the anchor puts the box at 1366 - 100 = 1266. A relative
        // move of -50 ends at 1216, and move_left comes in from -100 to the anchored place.
        // Starting from the x of the element would give other numbers.
        float atStart, atTheEnd;    // of 100 units at the right of 1366
    } cases[] = {{"<EfxMove mode='to' to_x='-50' duration='1'/>", 1266, 1216},
                 {"<move_left duration='1'/>", -100, 1266}};
    for (const auto& [effector, atStart, atTheEnd] : cases)
    {
        screen = screens.show("S" + std::to_string(++count),
                              "<Layout><Widget name='box' anchor='SE' width='100' height='40'><AnimController>" +
                                  std::string(effector) + "</AnimController></Widget></Layout>");
        run(0);
        EXPECT_EQ(screen->findChild("box")->getRect().x, atStart) << effector;
        run(1000);
        EXPECT_EQ(screen->findChild("box")->getRect().x, atTheEnd) << effector;
        // Moving along x keeps the y from the anchor: 728 is 40 above a bottom edge at 768.
        EXPECT_EQ(screen->findChild("box")->getRect().y, 728) << effector;
    }
}

TEST_F(Actions, goTheSameWayInEachRound)
{
    play("<ActionRepeat repeat='3'><EfxMove mode='to' to_x='7' duration='0.1'/></ActionRepeat>");
    for (int i = 0; i < 3; ++i)
        run(100);
    // The move is relative and each round sets out from where the last one ended: 10, 17, 24, 31.
    EXPECT_EQ(box->getRect().x, 31);
}

TEST_F(Actions, swingForEver)
{
    play("<ActionGroup><EfxMoveSin speed_x='1' amp_x='20'/><EfxRotateSin speed='1' amp='10'/></ActionGroup>");
    // A speed of 1 means half a swing a second. At 500 ms the sine is at its top, 10 + 20 = 30,
    // and at 1500 ms at its bottom, 10 - 20 = -10, where the rotation of -10 reads as 350.
    run(500);
    EXPECT_NEAR(box->getRect().x, 30, 0.01);
    EXPECT_NEAR(box->transform.getRotation(), 10, 0.01);
    run(1000);
    EXPECT_NEAR(box->getRect().x, -10, 0.01);
    EXPECT_NEAR(box->transform.getRotation(), 350, 0.01);
    run(100'000);
    EXPECT_TRUE(isPlaying());
}

TEST_F(Actions, followEachOtherRunTogetherAndRepeat)
{
    // A chain adds up its steps and skips the unknown one, while a group lasts as long as its
    // longest step. The duration of 0.45 s is passed in the fifth frame, at 500 ms. A false
    // repeat_if is asked only after a round, so one round of 200 ms still runs. An empty group
    // needs one frame, because the controller learns of the end in an update.
    const struct
    {
        const char* effector;
        int frames;    // of 100 ms until the end
    } cases[] = {
        {"<ActionChain><EfxWait duration='0.1'/><EfxWait duration='0.1'/><Unknown/><EfxWait "
         "duration='0.1'/></ActionChain>",
         3},
        {"<ActionGroup><EfxWait duration='0.1'/><EfxWait duration='0.3'/></ActionGroup>", 3},
        {"<ActionRepeat repeat='3'><EfxWait duration='0.1'/></ActionRepeat>", 3},
        {"<ActionRepeat duration='0.45'><EfxWait duration='0.1'/></ActionRepeat>", 5},
        {"<ActionRepeat repeat_if='1 == 2'><EfxWait duration='0.2'/></ActionRepeat>", 2},
        {"<ActionChain><ActionRepeat repeat='2'><ActionChain><EfxWait duration='0.1'/><EfxWait "
         "duration='0.1'/></ActionChain>"
         "</ActionRepeat><EfxWait duration='0.1'/></ActionChain>",
         5},
        {"<EfxWait duration='0.1' range='0 0'/>", 1},
        {"<ActionGroup/>", 1},
    };
    for (const auto& [effector, frames] : cases)
        for (int run = 0; run < 2; ++run)    // and once more from the start
        {
            if (run == 0)
                play(effector);
            else
                animation->play(true);
            int passed = 0;
            // The limit of 20 turns an animation that never ends into a failure instead of a hang.
            // The loop variable hides the method run, hence the explicit this.
            for (; isPlaying() && passed < 20; ++passed)
                this->run(100);
            EXPECT_EQ(passed, frames) << effector;
        }
}

TEST_F(Actions, sendCommandsAndEvents)
{
    getCommandHandlerRegistry()[""] = nullptr;
    std::vector<std::string> told;
    Ear ear({"e_test"},
            [&](const Event& event)
            {
                // An event carries either a list of words or a JSON document; the cast gives null
                // for the wrong kind, and then the JSON is taken.
                const auto* words = event.data.as<std::vector<std::string>>();
                told = words ? *words : std::vector{event.data.as<JsonDocument>()->toString()};
            });
    play("<EfxSendEvent event='e_test' param='stop, force;'/>");
    run(16);
    // The blank after the comma is trimmed, and the closing semicolon adds no empty word.
    EXPECT_THAT(told, ElementsAre("stop", "force"));
    play("<EfxSendEvent event='e_test'>{\"cmd\": \"play\"}</EfxSendEvent>");
    run(16);
    EXPECT_THAT(told, ElementsAre(testing::HasSubstr("\"play\"")));
}

TEST_F(Actions, obeyCommandsAndEvents)
{
    // autoPlay 0 keeps the controller stopped until told otherwise. It listens in two ways: to
    // commands addressed to "blink" and to the event e_go.
    load("<AnimController autoPlay='0' handler='blink' events='e_go'><EfxWait duration='1'/></AnimController>");
    const auto getState = [&] { return animation->getState(); };
    EXPECT_EQ(getState(), AnimationController::Stopped);

    std::vector<std::string> pause = {"pause"};
    // An event without data means "play".
    sendEvent("e_go");
    EXPECT_EQ(getState(), AnimationController::Playing);
    for (int i = 0; i < 2; ++i)    // the sender's words stay as they are
    {
        // The list is passed by pointer and sent twice, so a controller that took words out of it
        // would miss the second pause.
        sendEvent("e_go", nullptr, &pause);
        EXPECT_EQ(getState(), AnimationController::Paused);
        sendJsonEvent("e_go", nullptr, R"({"cmd": "play"})");
        EXPECT_EQ(getState(), AnimationController::Playing);
    }
    int number = 5;
    sendEvent("e_go", nullptr, &number);    // what it cannot read means "play"
    EXPECT_EQ(getState(), AnimationController::Playing);

    // The result tells whether somebody carried the command out: "stop" is known, "dance" is not,
    // though the handler exists.
    EXPECT_TRUE(dispatchCommand({"stop", {}, "blink"}));
    EXPECT_EQ(getState(), AnimationController::Stopped);
    EXPECT_FALSE(dispatchCommand({"dance", {}, "blink"}));

    animation->enabled = false;
    sendEvent("e_go");
    EXPECT_EQ(getState(), AnimationController::Stopped);
    animation->startIf = "1 == 2";
    dispatchCommand({"play", {}, "blink"});
    EXPECT_EQ(getState(), AnimationController::Stopped);

    // The handler leaves with its screen, so the name finds nobody. The animation pointer must not
    // be used from here on.
    screens.show("Next");
    EXPECT_FALSE(dispatchCommand({"play", {}, "blink"}));
}

TEST_F(Actions, mayCloseTheScreenOnWhichTheyRun)
{
    // Drops the layouts while the group is still going through its steps. The moves behind the
    // event, in the group and in the chain, check that the rest of the update survives this.
    Ear ear({"e_close"}, [&](const Event&) { screens.layouts.releaseAllExcept(nullptr); });
    play("<ActionChain><ActionGroup><EfxSendEvent event='e_close'/><EfxMove/></ActionGroup><EfxMove/></ActionChain>");
    screens.frame();
    EXPECT_EQ(screens.getCurrentLayout(), nullptr);
}

TEST_F(Actions, keyframesMoveTheWidgetsOfTheScreen)
{
    Ear ear({"e_frame"});
    // Two Target elements name the same widget, one for places and one for events, and both take
    // effect. Two places share the time 1.5; the first of them is where the moon comes to rest.
    Layout* layout = screens.show("Scene", R"(<Layout><Widget name="moon" x="7"/>
        <AnimPlayer auto="rise" event="e_scene"><Anim name="rise"><Target name="moon">
            <PositionFrame time="0.5" pos="0 0"/><PositionFrame time="1.5" pos="100,0"/><PositionFrame time="1.5" pos="9 9"/>
        </Target><Target name="moon"><EventFrame time="0.05" id="e_frame">{"a": 1}</EventFrame></Target></Anim></AnimPlayer>
        </Layout>)");
    const Widget* moon = layout->findChild("moon");
    layout->update(400);
    // At 400 ms the first place, due at 500 ms, is not reached, so x is still the layout's 7,
    // while the event due at 50 ms has been sent.
    EXPECT_EQ(moon->getRect().x, 7);
    EXPECT_EQ(ear.heard.size(), 1u);
    ear.heard.clear();
    layout->update(600);
    // 1000 ms is halfway between the places at 500 and 1500 ms, hence x 50.
    EXPECT_NEAR(moon->getRect().x, 50, 0.01);
    layout->update(5000);
    EXPECT_EQ(moon->getRect().x, 100);
    EXPECT_TRUE(ear.heard.empty()) << "once a run";

    // Naming the animation starts it from the beginning, so its event is heard once more.
    sendJsonEvent("e_scene", nullptr, R"({"name": "rise"})");
    layout->update(1000);
    EXPECT_NEAR(moon->getRect().x, 50, 0.01);
    EXPECT_EQ(ear.heard.size(), 1u);
    // An unknown name ends the current run: had it gone on, another 1000 ms would have taken the
    // moon to 100.
    sendJsonEvent("e_scene", nullptr, R"({"name": "unknown"})");
    layout->update(1000);
    EXPECT_NEAR(moon->getRect().x, 50, 0.01);

    sendJsonEvent("e_scene", nullptr, R"({"name": "rise", "loop": true})");
    // The first update uses up the round of 1500 ms exactly, so the next one stands at 1000 ms of
    // the second round, again at x 50.
    layout->update(1500);
    layout->update(1000);
    EXPECT_NEAR(moon->getRect().x, 50, 0.01) << "in the second round";
}
