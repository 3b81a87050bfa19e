#include "core/TestWait.h"
#include "core/Xml.h"
#include "ui/FakeScreens.h"
#include "ui/LayoutSwitchAnimation.h"
#include "ui/widgets/JImage.h"

#include <gmock/gmock.h>
#include <mutex>

using testing::ElementsAre;

namespace
{

// Writes down when it comes and goes.
class LoggedLayout : public Layout
{
public:
    static inline std::vector<std::string> log;
    ~LoggedLayout() override { note("~"); }
    void willAppear() override { note("willAppear "), Layout::willAppear(); }
    void didAppear() override { note("didAppear "), Layout::didAppear(); }
    void willDisappear() override { note("willDisappear "), Layout::willDisappear(); }
    void didDisappear() override { note("didDisappear "), Layout::didDisappear(); }
    void update(double elapsedMs) override { ++updates, Layout::update(elapsedMs); }
    bool handleCommand(const std::string& name, const std::vector<std::string>&) override
    {
        note(name + " ");
        return true;
    }
    int updates = 0;

private:
    void note(const std::string& what) { log.push_back(what + layoutId); }
};

class ScreensTest : public testing::Test
{
protected:
    ScreensTest()
    {
        registerFactory<LoggedLayout>("Logged");
        registerLayoutSwitchAnimations();
        for (const char* name : {"A", "B", "C"})
            screens.define(name, "<Layout/>", "Logged");
        LoggedLayout::log.clear();
    }
    std::vector<std::string> go(const std::string& name, const std::string& transition = "")
    {
        LoggedLayout::log.clear();
        navigation.changeLayout(name, transition);
        screens.frame();
        return LoggedLayout::log;
    }

    FakeScreens screens;
    ChangeWidgetController& navigation = screens.navigation;
    const std::string back = ChangeWidgetController::Back;
};

}

TEST_F(ScreensTest, changeInOneFrameWithoutATransition)
{
    go("A");
    EXPECT_THAT(go("B", "unknown"), ElementsAre("willDisappear A", "willAppear B", "didAppear B", "didDisappear A"));
    EXPECT_FALSE(navigation.isSettled()) << "a click that comes now was meant for A";
    screens.frame();
    EXPECT_TRUE(navigation.isSettled());
    EXPECT_EQ(screens.layouts.findLayout("A"), nullptr) << "given back";
    EXPECT_THAT(go("nowhere"), ElementsAre());
    EXPECT_EQ(navigation.getCurrentName(), "B");

    dispatchCommand({"hello", {}, "cur_layout"});
    EXPECT_EQ(LoggedLayout::log.back(), "hello B");
}

TEST_F(ScreensTest, stayAndMoveUntilThePicturesOfTheNextOneAreThere)
{
    registerFactory<JImage>("Image");
    screens.loader.screensWait = true;
    screens.addPicture("sun.png", 8, 8);
    screens.define("Sunny", "<Layout><Image image='/sun.png'/></Layout>", "Logged");
    go("A");
    EXPECT_EQ(navigation.getCurrentName(), "") << "layout files are read in a frame of their own";
    screens.frame();
    go("B");
    screens.frame();
    const auto* const before = dynamic_cast<LoggedLayout*>(screens.getCurrentLayout());
    Dialog box("box");
    LoggedLayout::log.clear();

    const auto openSunny = [&](const std::string& name)
    {
        std::unique_lock disk(screens.device.files.lock);    // the loader can't read
        navigation.changeLayout(name);
        screens.dialogs.showDialog(&box, &screens, nullptr, 0);
        const int updates = before->updates;
        screens.frames(3);
        navigation.changeLayout("C");
        screens.onBackKey();
        screens.frames(3);
        EXPECT_EQ(before->updates, updates + 6);
        EXPECT_EQ(screens.getInputTarget(), nullptr);
        EXPECT_EQ(box.getParent(), nullptr) << "it was asked for after the change";
        EXPECT_THAT(LoggedLayout::log, ElementsAre());

        disk.unlock();
        EXPECT_TRUE(waitUntil([&] { return screens.frame(), navigation.getCurrentName() != "B"; }));
        EXPECT_THAT(LoggedLayout::log,
                    ElementsAre("willDisappear B", "willAppear Sunny", "didAppear Sunny", "didDisappear B"));
        screens.frames(3);
        EXPECT_EQ(box.getParent(), &screens.rootWidget);
        box.close();
        screens.frames(30);
    };
    openSunny("Sunny");

    // The way back is foreseen, and leaves the history as it is until then.
    screens.images.purgeUnused();
    go("B");
    screens.frame();
    EXPECT_THAT(navigation.history, ElementsAre("A", "B", "Sunny", "B"));
    LoggedLayout::log.clear();
    openSunny(back);
    EXPECT_THAT(navigation.history, ElementsAre("A", "B", "Sunny"));
}

TEST_F(ScreensTest, mayAppearAnewInTheirOwnPlace)
{
    go("A");
    go("B");
    EXPECT_THAT(go("B"), ElementsAre());
    navigation.reopen();
    EXPECT_THAT(go("A"), ElementsAre("willDisappear B", "didDisappear B", "willAppear B", "didAppear B"));
    EXPECT_THAT(navigation.history, ElementsAre("A", "B"));
}

TEST_F(ScreensTest, fadeIntoEachOtherAndIgnoreOtherRequestsMeanwhile)
{
    go("A");
    go("B", "crossfade");
    navigation.changeLayout("C");
    screens.frame(200);    // the new screen was slow to load, and still the fade shows from its start
    EXPECT_LT(screens.layouts.findLayout("B")->getAlpha(), 0.1f);
    screens.frame(217);
    EXPECT_NEAR(screens.layouts.findLayout("B")->getAlpha(), 0.5f, 0.01f);
    EXPECT_EQ(screens.layouts.findLayout("A")->getAlpha(), 1);
    EXPECT_TRUE(navigation.isBusy());
    screens.frame(250);
    EXPECT_FALSE(navigation.isBusy());
    EXPECT_EQ(navigation.getCurrentName(), "B");
    EXPECT_EQ(screens.layouts.findLayout("B")->getAlpha(), 1);
}

TEST_F(ScreensTest, goBackThroughTheirHistory)
{
    screens.define("Between", "<Layout intermediate='1'/>", "Logged");
    for (const char* name : {"A", "B", "Between", "C"})
        go(name);
    EXPECT_THAT(navigation.history, ElementsAre("A", "B", "C"));
    go("Between");
    go(back);
    EXPECT_EQ(navigation.getCurrentName(), "C");
    go(back);
    EXPECT_EQ(navigation.getCurrentName(), "B");

    screens.messageQueue.addMessage("intermediate_C", "1");    // this once
    go("C");
    EXPECT_THAT(navigation.history, ElementsAre("A", "B"));
    go(back);
    EXPECT_EQ(navigation.getCurrentName(), "B");
    go("C");

    navigation.changeLayout("B", "crossfade");
    screens.frame();
    navigation.backToLayout({"A"});    // too early: neither the screen nor the history changes
    EXPECT_THAT(navigation.history, ElementsAre("A", "B", "C", "B"));
    screens.frames(2, 500);
    navigation.changeLayout("C");
    navigation.backToLayout({"A", "other"});    // wins over what was asked for before
    screens.frame();
    EXPECT_EQ(navigation.getCurrentName(), "A");

    EXPECT_THAT(go(back), ElementsAre("willDisappear A", "didDisappear A", "willAppear A", "didAppear A"));
    EXPECT_THAT(navigation.history, ElementsAre());
}

TEST_F(ScreensTest, loadAheadWhatTheyName)
{
    screens.define("Menu", "<Layout preload='B,Menu'/>", "Logged");
    screens.define("B2", "<Layout><Widget name='inner'/></Layout>");
    go("Menu");
    screens.frame();
    EXPECT_TRUE(screens.layouts.findLayout("B")->isXmlLoaded());

    navigation.preloadLayout("B2");
    screens.layouts.releaseAllExcept(screens.getCurrentLayout());    // while it waits
    screens.frame();
    EXPECT_EQ(screens.layouts.findLayout("B2"), nullptr);
}

TEST_F(ScreensTest, areKeptUntilNobodyHoldsThemAndTheyArePurged)
{
    LayoutManager& layouts = screens.layouts;
    Layout* a = layouts.acquireLayout("A");
    layouts.acquireLayout("A");
    layouts.releaseLayout("A");
    EXPECT_EQ(layouts.findLayout("A"), a);
    layouts.releaseLayout("A");
    layouts.releaseLayout("A");
    EXPECT_EQ(layouts.findLayout("A"), nullptr);
    EXPECT_EQ(layouts.acquireLayout("A"), a);
    layouts.releaseLayout("A");
    layouts.purgeUnusedLayouts();
    EXPECT_THAT(LoggedLayout::log, ElementsAre()) << "it may be the one who asked";
    screens.frame();
    EXPECT_THAT(LoggedLayout::log, ElementsAre("~A"));
}

TEST_F(ScreensTest, comeFromTheListOfLayouts)
{
    screens.write("layouts.xml", R"(<Layouts aspect="portrait"><Layout name="New" xml="first.xml"/><Layout xml="x"/>
        <Layout name="New" xml="second.xml"/><Layout name="Typo" class="Laiout" xml="first.xml"/></Layouts>)");
    screens.layouts.loadLayouts("layouts.xml");
    EXPECT_FALSE(screens.layouts.isLandscape());
    EXPECT_EQ(screens.layouts.acquireLayout("New")->getXmlFile(), "first.xml");
    EXPECT_NE(screens.layouts.acquireLayout("Typo"), nullptr);

    screens.layouts.onEvent(Event("system_aspect_changing_event"));
    EXPECT_EQ(screens.layouts.acquireLayout("New"), nullptr);
}

TEST_F(ScreensTest, giveAllInputToTheirTopmostModalWidget)
{
    struct Taker : Widget
    {
        using Widget::Widget;
        ofPoint point;
        bool touchDown(const ofPoint& where) override
        {
            point = where;
            return true;
        }
    };
    Layout* screen = screens.show("Game", "<Layout x='10'/>");
    Taker below, first, second;
    below.setRect({0, 0, 500, 500});
    screen->addChild(&below);
    screen->showModal(&first, 0);
    screen->showModal(&second, 0);
    EXPECT_TRUE(screens.touchDown({700, 700}));
    EXPECT_EQ(second.point, (ofPoint{690, 700}));
    screen->hideModal(&second, 0);
    screens.touchDown({30, 30});
    EXPECT_EQ(first.point, (ofPoint{20, 30}));
    screen->hideModal(&first, 0);
    screens.touchDown({30, 30});
    EXPECT_EQ(below.point, (ofPoint{20, 30}));
}

TEST_F(ScreensTest, hearNoKeysWhileABoxStandsAboveThem)
{
    struct Listener : Widget
    {
        std::string typed;
        void keyPressed(int key) override { typed += static_cast<char>(key); }
    } onScreen, box;
    screens.show("A")->addChild(&onScreen);
    screens.keyPressed('a');
    screens.showModal(&box, 0);
    screens.keyPressed('b');
    screens.hideModal(&box, 0);
    screens.keyPressed('c');
    EXPECT_EQ(onScreen.typed, "ac");
    EXPECT_EQ(box.typed, "b");
}

TEST_F(ScreensTest, letGoOfWhatIsHeldWhenThePlayerTurnsToAnotherWindow)
{
    struct Held : Widget
    {
        bool isHeld = false;
        bool touchDown(const ofPoint&) override { return isHeld = true; }
        void touchCancelled(const ofPoint&) override { isHeld = false; }
    } onScreen, box;
    const auto isLetGo = [this](Held& widget)
    {
        widget.setRect({0, 0, 500, 500});
        screens.frame(1000);    // the next press is no part of a double click
        EXPECT_TRUE(screens.touchDown({30, 30}) && widget.isHeld);
        screens.onPause();
        return !widget.isHeld;
    };
    screens.show("A")->addChild(&onScreen);
    EXPECT_TRUE(isLetGo(onScreen));
    screens.showModal(&box, 0);
    EXPECT_TRUE(isLetGo(box));
}

TEST(Commands, reachWhoeverHasTheirHandlersName)
{
    struct Handler : CommandHandler
    {
        std::string heard;
        bool handleCommand(const std::string& name, const std::vector<std::string>& params) override
        {
            heard += name;
            for (const std::string& param : params)
                heard += " " + param;
            return name == "known";
        }
    };
    auto& registry = getCommandHandlerRegistry();
    Handler first;
    {
        Handler second;
        registry["panel"] = &first;
        registry["panel"] = &second;
        unregisterCommandHandler("panel", &first);    // no longer its own

        TiXmlDocument document;
        document.Parse(R"(<Button><Click cmd="known" param="a" handler="panel"><Param value="b"/><Param/></Click>
            <Click handler="panel"/><Click cmd="strange" handler="panel" tag="t"/></Button>)");
        std::vector<Command> commands;
        readCommandsFromXml(document.RootElement(), "Click", commands);
        ASSERT_EQ(commands.size(), 2u);
        EXPECT_TRUE(dispatchCommand(commands[0]));
        EXPECT_FALSE(dispatchCommand(commands[1]));
        EXPECT_EQ(second.heard, "known a bstrange");
    }
    EXPECT_FALSE(dispatchCommand({"known", {}, "panel"})) << "it left the registry with its end";
    EXPECT_EQ(first.heard, "");
}
