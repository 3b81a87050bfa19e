/*
 * Runs DialogManager frame by frame and checks the order of its calls. A fake dialog, presenter
 * and delegate write what happens to them into one shared log, which shows how the three
 * interleave. The fixture asks for dialogs, and frames() returns the calls logged during the
 * frames it ran. Nine frames are more than a dialog without an animation needs, so such tests pin
 * the order and not the frame.
 */
#include "ui/FakeScreens.h"
#include "ui/animation/WidgetEffectors.h"
#include "ui/widgets/JImage.h"

#include <gmock/gmock.h>
#include <mutex>

using testing::ElementsAre;

namespace
{

using Log = std::vector<std::string>;

// Writes down what happens to it.
class LoggedDialog : public Dialog
{
public:
    LoggedDialog(const std::string& name, Log& log) : Dialog(name), log(log) {}
    // Each call is noted before the base class acts, so whatever that sets off comes later in the
    // log.
    void willAppear() override { note("willAppear"), Dialog::willAppear(); }
    void didAppear() override { note("didAppear"), Dialog::didAppear(); }
    void willDisappear() override { note("willDisappear"), Dialog::willDisappear(); }
    void didDisappear() override { note("didDisappear"), Dialog::didDisappear(); }

private:
    void note(const std::string& what) { log.push_back(getName() + " " + what); }
    Log& log;
};

class LoggedPresenter : public DialogLayoutDelegate
{
public:
    LoggedPresenter(Widget& root, Log& log) : root(root), log(log) {}
    void showModal(Widget* widget, DialogTag) override
    {
        log.push_back(widget->getName() + " showModal");
        // A parent is what makes isMoving() count the dialog's animation; without one the manager
        // wouldn't wait for it.
        root.addChild(widget);
    }
    void hideModal(Widget* widget, DialogTag) override
    {
        log.push_back(widget->getName() + " hideModal");
        widget->removeFromParent();
    }

private:
    Widget& root;
    Log& log;
};

class LoggedDelegate : public DialogDelegate
{
public:
    explicit LoggedDelegate(Log& log) : log(log) {}
    void dialogShown(Dialog* dialog, DialogTag) override { log.push_back(dialog->getName() + " dialogShown"); }
    void dialogClosed(Dialog* dialog, DialogTag tag) override
    {
        log.push_back(dialog->getName() + " dialogClosed " + std::to_string(tag));
        if (onClosed)
            onClosed();
    }
    std::function<void()> onClosed;

private:
    Log& log;
};

class Dialogs : public testing::Test
{
protected:
    // The manager's update() does nothing without a current layout, so a screen has to stand
    // first.
    void SetUp() override { screens.show("Game"); }

    void ask(Dialog& dialog, DialogTag tag = 0) { manager.showDialog(&dialog, &presenter, &delegate, tag); }
    Log frames(int count)
    {
        log.clear();
        for (int i = 0; i < count; ++i)
        {
            // Screens go first, so a screen change has moved on by the time the manager looks at
            // it.
            screens.frame(16);
            manager.update(16);
        }
        return log;
    }

    FakeScreens screens;
    Log log;
    LoggedPresenter presenter{screens.rootWidget, log};
    LoggedDelegate delegate{log};
    DialogManager manager;
};

}

TEST_F(Dialogs, comeOneAfterAnotherInAFixedOrderOfCalls)
{
    LoggedDialog a("a", log), b("b", log);
    ask(a, 7);
    ask(b, 8);
    // One update shows a up to showModal as soon as it is prepared, a later one calls didAppear. b
    // waits in the queue while a is current.
    EXPECT_THAT(frames(9), ElementsAre("a willAppear", "a dialogShown", "a showModal", "a didAppear"));
    EXPECT_EQ(manager.getCurrentDialog(), &a);

    log.clear();
    a.close();
    a.close();    // a second click before the manager has noticed the first
    // showCurrent() calls finishPrevious() last, so a is taken down after b has been presented.
    EXPECT_THAT(frames(9), ElementsAre("a willDisappear", "b willAppear", "b dialogShown", "b showModal",
                                       "a didDisappear", "a dialogClosed 7", "a hideModal", "b didAppear"));
    b.dismiss();
    frames(9);
    EXPECT_TRUE(manager.isIdle());
}

TEST_F(Dialogs, askedForTwiceAreShownTwice)
{
    LoggedDialog dialog("a", log);
    ask(dialog, 7);
    ask(dialog, 8);
    frames(5);
    dialog.close();
    // The dialog is previous and current at once, so ShowNext finishes the request with tag 7
    // before it shows the second.
    EXPECT_THAT(frames(9), ElementsAre("a willDisappear", "a didDisappear", "a dialogClosed 7", "a hideModal",
                                       "a willAppear", "a dialogShown", "a showModal", "a didAppear"));
    dialog.close();
    frames(9);
    EXPECT_TRUE(manager.isIdle());
}

TEST_F(Dialogs, areNeverSeenWhenTheyAreClosedWhileTheirPicturesLoad)
{
    registerFactory<JImage>("Image");
    screens.loader.screensWait = true;
    screens.addPicture("sun.png", 8, 8);
    screens.write("box.xml", "<Dialog><Image image='/sun.png'/></Dialog>");
    LoggedDialog dialog("a", log);
    dialog.setXmlFile("box.xml");

    const std::lock_guard disk(screens.device.files.lock);    // the loader can't read
    ask(dialog, 7);
    // While the picture is unread the preparation isn't done, so the manager stays in ShowNext and
    // calls nobody.
    EXPECT_THAT(frames(5), ElementsAre());
    dialog.close();
    EXPECT_THAT(frames(5), ElementsAre("a willDisappear", "a didDisappear", "a dialogClosed 7", "a hideModal"));
    EXPECT_TRUE(manager.isIdle());
}

TEST_F(Dialogs, growInFor200MsSwallowPressesMeanwhileAndGoIn150)
{
    registerFactory<EffectorWidgetAlpha>("EfxAlpha");
    LoggedDialog dialog("a", log);
    dialog.setRect({0, 0, 100, 100});
    dialog.animate = "EfxAlpha";
    ask(dialog);
    frames(2);
    EXPECT_TRUE(dialog.isAnimating());
    // At most 32 of the 200 ms have passed, a share of 0.16.
    EXPECT_LT(dialog.getAlpha(), 0.2f);
    EXPECT_TRUE(dialog.touchDown({50, 50}));
    frames(13);
    EXPECT_FALSE(dialog.isAnimating());
    EXPECT_EQ(dialog.getAlpha(), 1);
    EXPECT_FALSE(dialog.touchDown({50, 50}));

    dialog.close();
    // 5 frames are 80 ms, short of the 150. The next 9 make it 224, and the dialog is finished
    // among them.
    EXPECT_THAT(frames(5), ElementsAre("a willDisappear"));
    EXPECT_THAT(frames(9), ElementsAre("a didDisappear", "a dialogClosed 0", "a hideModal"));
}

TEST_F(Dialogs, withoutASizeTakeThatOfTheirContents)
{
    screens.write("small.xml", "<Dialog anchor='SE'><Widget x='10' width='90' height='50'/></Dialog>");
    LoggedDialog dialog("small", log);
    dialog.setXmlFile("small.xml");
    for (int time = 0; time < 2; ++time)
    {
        ask(dialog);
        frames(5);
        // The contents end at 10 + 90 = 100 across and are 50 high. In the south-east corner of
        // 1366 x 768 that gives 1366 - 100 = 1266 and 768 - 50 = 718.
        EXPECT_EQ(dialog.getRect(), (ofRectangle{1266, 718, 100, 50}));
        dialog.close();
        frames(5);
    }
}

TEST_F(Dialogs, ofAScreensLayoutStandInTheirParentAndTakePresses)
{
    registerFactory<Dialog>("Dialog");
    struct Target : Widget
    {
        bool touchDown(const ofPoint& point) override { return getBounds().inside(toLocal(point)); }
    };
    registerFactory<Target>("Target");
    Layout* const screen = screens.show("Framed", "<Layout><Widget x='100' y='200' width='400' height='300'>"
                                                  "<Dialog name='framed' anchor='C' width='100' height='50'>"
                                                  "<Target width='100' height='50'/></Dialog></Widget></Layout>");
    Dialog* const dialog = screen->findChildOf<Dialog>("framed");
    EXPECT_EQ(dialog->getRect(), (ofRectangle{150, 125, 100, 50}));

    screens.dialogs.showDialog(dialog, nullptr, &delegate, 0);
    EXPECT_FALSE(screens.touchDown({300, 350})) << "it is on its way";
    screens.frames(3);
    EXPECT_EQ(dialog->getRect(), (ofRectangle{150, 125, 100, 50}));
    // On the screen the dialog covers x from 250 to 350 and y from 325 to 375, so this point is
    // its middle and the next lies outside.
    EXPECT_TRUE(screens.touchDown({300, 350}));
    EXPECT_FALSE(screens.touchDown({700, 350}));
}

TEST_F(Dialogs, waitUntilTheirScreenStands)
{
    screens.define("next");
    screens.navigation.changeLayout("next");
    LoggedDialog dialog("a", log);
    ask(dialog);
    screens.dialogs.update(16);
    EXPECT_THAT(log, testing::IsEmpty());
    // Once the navigation is no longer busy, the manager takes the request from its queue.
    frames(5);
    EXPECT_EQ(screens.getCurrentLayoutName(), "next");
    EXPECT_NE(dialog.getParent(), nullptr);
}

TEST_F(Dialogs, mayBeClosedAsSoonAsTheyShow)
{
    registerFactory<EffectorWidgetAlpha>("EfxAlpha");
    struct : DialogDelegate
    {
        void dialogShown(Dialog* dialog, DialogTag) override { dialog->close(); }
    } impatient;
    LoggedDialog first("first", log), next("next", log);
    // A dialog without a parent doesn't count as moving, so the fade of one closed this early
    // can't hold up the next.
    first.animate = "EfxAlpha";
    manager.showDialog(&first, &presenter, &impatient, 0);
    ask(next);
    EXPECT_THAT(frames(9), testing::Contains("next didAppear"));
}

TEST_F(Dialogs, withoutALayoutFileAreClosedUnseenAndTheNextFollows)
{
    LoggedDialog broken("broken", log), next("next", log);
    // Nothing was written under this name, so the XML isn't loaded after willAppear, and
    // showCurrent() moves on without dialogShown or showModal.
    broken.setXmlFile("nowhere.xml");
    ask(broken);
    ask(next);
    const Log calls = frames(9);
    EXPECT_THAT(calls, testing::Contains("broken dialogClosed 0"));
    EXPECT_THAT(calls, testing::Not(testing::Contains("broken showModal")));
    EXPECT_EQ(manager.getCurrentDialog(), &next);
}

TEST_F(Dialogs, closeAllFinishesWhatWasThereEvenWhenNewOnesAreAskedFor)
{
    LoggedDialog a("a", log), b("b", log), c("c", log);
    ask(a);
    ask(b);
    frames(5);
    a.close();
    // One frame brings a's willDisappear but not its end, so closeAll() finds a going, b current
    // and c waiting.
    frames(1);
    ask(c);
    // closeAll() empties the queue before it calls anyone, so these new requests stay for later
    // and c is closed once.
    delegate.onClosed = [&] { ask(c); };
    log.clear();
    manager.closeAll();
    for (const char* name : {"a", "b", "c"})
        EXPECT_EQ(std::count(log.begin(), log.end(), name + std::string(" dialogClosed 0")), 1) << name;
    delegate.onClosed = nullptr;
    EXPECT_THAT(frames(9), testing::Contains("c showModal"));
}

TEST_F(Dialogs, andTheirOwnersMayGoAtAnyTime)
{
    auto shown = std::make_unique<LoggedDialog>("shown", log);
    auto waiting = std::make_unique<LoggedDialog>("waiting", log);
    auto owner = std::make_unique<LoggedDelegate>(log);
    LoggedDialog last("last", log);
    ask(*shown);
    ask(*waiting);
    manager.showDialog(&last, &presenter, owner.get(), 0);
    frames(5);
    shown.reset();
    waiting.reset();
    owner.reset();
    // Requests whose dialog is deleted pass through the states without a call. The last one is
    // still presented, but with its delegate gone dialogShown is missing.
    EXPECT_THAT(frames(9), ElementsAre("last willAppear", "last showModal", "last didAppear"));
    last.close();
    EXPECT_THAT(frames(9), ElementsAre("last willDisappear", "last didDisappear", "last hideModal"));
}
