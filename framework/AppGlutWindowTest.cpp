#include "core/KeyCode.h"
#include "framework/Graphics.h"
#include "framework/OwnScreen.h"
#include "framework/TestWindow.h"
#include "framework/TexturePages.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <gmock/gmock.h>
#include <string>

// Their macros do not get along with the headers above.
#include <GL/glx.h>
#include <X11/Xutil.h>
#include <X11/keysym.h>

namespace
{
// Plays its steps, one in each frame, and notes what the window reports until it is enough.
class Recorder : public FrameworkApp
{
public:
    std::vector<std::function<void()>> steps;
    std::vector<std::vector<int>> reports;
    size_t enough = 0;

    void update() override
    {
        if (next < steps.size())
            steps[next]();
        else if (reports.size() >= enough || next == steps.size() + patience)
            AppGlutWindow::instance()->close();
        ++next;
    }
    void mousePressed(int x, int y, int button) override { reports.push_back({'p', x, y, button}); }
    void mouseDragged(int x, int y, int button) override { reports.push_back({'d', x, y, button}); }
    void mouseReleased(int x, int y, int button) override { reports.push_back({'r', x, y, button}); }
    void mouseScrolled(int x, int y) override { reports.push_back({'s', x, y}); }
    void keyPressed(int key) override { reports.push_back({'k', key}); }
    void keyReleased(int key) override { reports.push_back({'u', key}); }
    void focusChanged(bool focused) override { reports.push_back({'f', focused}); }

private:
    static constexpr size_t patience = 1800;    // frames, half a minute or more
    size_t next = 0;
};

void send(XEvent event, long mask)
{
    event.xany.display = glXGetCurrentDisplay();
    event.xany.window = glXGetCurrentDrawable();
    XSendEvent(event.xany.display, event.xany.window, True, mask, &event);
    XSync(event.xany.display, False);    // all that a step sends is there in the next frame
}

void sendKeyCode(bool down, unsigned code, unsigned modifiers)
{
    XEvent event = {};
    event.type = down ? KeyPress : KeyRelease;
    event.xkey.keycode = code;
    event.xkey.state = modifiers;
    send(event, down ? KeyPressMask : KeyReleaseMask);
}

void sendKey(bool down, KeySym key, unsigned modifiers = 0)
{
    sendKeyCode(down, XKeysymToKeycode(glXGetCurrentDisplay(), key), modifiers);
}

void sendButton(bool down, unsigned button, int x, int y)
{
    XEvent event = {};
    event.type = down ? ButtonPress : ButtonRelease;
    event.xbutton.button = button;
    event.xbutton.x = x;
    event.xbutton.y = y;
    send(event, down ? ButtonPressMask : ButtonReleaseMask);
}

void sendMotion(int x, int y)
{
    XEvent event = {};
    event.type = MotionNotify;
    event.xmotion.state = Button1Mask;
    event.xmotion.x = x;
    event.xmotion.y = y;
    send(event, PointerMotionMask);
}

void run(Recorder& recorder)
{
    moveToOwnScreen();    // or the windows of other tests would take what is typed here
    openTestWindow(400, 300);
    AppGlutWindow::instance()->run(recorder);
}
}

TEST(AppGlutWindow, inputArrivesWithTheGamesCodes)
{
    Recorder recorder;
    recorder.steps = {
        [] { sendButton(true, 1, 10, 20), sendMotion(30, 40), sendButton(false, 1, 50, 60); },
        [] { sendButton(true, 4, 0, 0), sendButton(true, 5, 0, 0); },    // the wheel: away, towards the player
        [] { sendKey(true, XK_Left), sendKey(true, XK_Left), sendKey(false, XK_Left); },    // held
        [] { sendKey(true, XK_Delete), sendKey(false, XK_Delete), sendKey(true, XK_Home), sendKey(false, XK_Home); },
        [] { sendKey(true, XK_Shift_R), sendKey(false, XK_Shift_R); },
        []
        {
            sendKey(true, XK_Control_L), sendKey(true, XK_c, ControlMask);
            sendKey(false, XK_Control_L, ControlMask), sendKey(false, XK_c);
        },
    };
    const std::vector<std::vector<int>> expected = {
        {'p', 10, 20, 0}, {'d', 30, 40, 0}, {'r', 50, 60, 0}, {'s', 0, -120}, {'s', 0, 120}, {'k', 356},
        {'u', 356},       {'k', 127},       {'u', 127},       {'k', 362},     {'u', 362},    {'k', 2306},
        {'u', 2306},      {'k', 769},       {'k', 3},         {'u', 769},     {'u', 3},
    };
    recorder.enough = expected.size();
    run(recorder);
    std::ranges::stable_partition(recorder.reports, [](const auto& report) { return report.size() > 2; });
    EXPECT_EQ(recorder.reports, expected) << "keys come on a way of their own";
}

TEST(AppGlutWindow, lettersOfEveryLanguageCanBeTyped)
{
    Recorder recorder;
    recorder.steps = {
        []
        {
            KeySym symbols[] = {XK_lstroke, XK_Cyrillic_zhe, XK_Greek_lambda, XK_dead_acute, XK_e};
            XChangeKeyboardMapping(glXGetCurrentDisplay(), 200, 1, symbols, std::size(symbols));
            XSync(glXGetCurrentDisplay(), False);
        },
        []
        {
            for (const unsigned key : {200, 201, 202, 203, 204})
                sendKeyCode(true, key, 0), sendKeyCode(false, key, 0);
        },
    };
    recorder.enough = 8;
    run(recorder);

    std::u32string typed;
    for (const auto& report : recorder.reports)
        if (report[0] == 'k')
            typed += toCharacter(report[1]);
    EXPECT_EQ(typed, U"łжλé");
}

TEST(AppGlutWindow, anotherButtonDoesNotInterruptADrag)
{
    Recorder recorder;
    recorder.steps = {[]
                      {
                          sendButton(true, 1, 10, 10), sendButton(true, 3, 10, 10), sendMotion(20, 20);
                          sendButton(false, 3, 20, 20), sendMotion(30, 30), sendButton(false, 1, 30, 30);
                      }};
    const std::vector<std::vector<int>> expected = {
        {'p', 10, 10, 0}, {'p', 10, 10, 2}, {'d', 20, 20, 0}, {'r', 20, 20, 2}, {'d', 30, 30, 0}, {'r', 30, 30, 0},
    };
    recorder.enough = expected.size();
    run(recorder);
    EXPECT_EQ(recorder.reports, expected);
}

TEST(AppGlutWindow, aLetterTypedTwiceIsNotTakenForOneThatIsHeld)
{
    Recorder recorder;
    recorder.steps = {[]
                      { (void)!std::system("xdotool mousemove --polar 0 0 type --delay 12 nnnnnnnnnnnnnnnnnnnn &"); }};
    recorder.enough = 40;
    run(recorder);
    EXPECT_EQ(std::count(recorder.reports.begin(), recorder.reports.end(), std::vector<int>{'k', 'n'}), 20);
}

namespace
{
// Something moves all the time, while the window moves, too.
class Mover : public Recorder
{
public:
    std::vector<std::vector<int>> places;    // of the window, each new one: x, y, width, height
    void windowResized(int newWidth, int newHeight) override { width = newWidth, height = newHeight; }
    void draw() override
    {
        beginFrame(width, height);
        ofRect(shift += 3, height - 20, 20, 20);
        endFrame();

        int x = 0, y = 0;
        Window child = None;
        Display* const display = glXGetCurrentDisplay();
        XTranslateCoordinates(display, glXGetCurrentDrawable(), DefaultRootWindow(display), 0, 0, &x, &y, &child);
        if (const std::vector<int> place = {x, y, width, height}; places.empty() || places.back() != place)
            places.push_back(place);
    }

private:
    TexturePages textures;
    int width = 0, height = 0;
    float shift = 0;
};
}

TEST(AppGlutWindow, itsSizeChangesWhileSomethingMoves)
{
    Mover mover;
    for (const auto& [width, height] : {std::pair{400, 600}, {700, 500}, {200, 100}, {400, 300}})
    {
        mover.steps.push_back([=] { XResizeWindow(glXGetCurrentDisplay(), glXGetCurrentDrawable(), width, height); });
        mover.steps.insert(mover.steps.end(), 5, [] {});
    }
    run(mover);
    EXPECT_EQ(mover.places.back()[2], 400);
    EXPECT_EQ(mover.places.back()[3], 300);
}

TEST(AppGlutWindow, isLeftByWhoeverMinimisesItAlsoWhereTheFocusFollowsThePointer)
{
    struct : Recorder
    {
        void focusChanged(bool focused) override
        {
            Recorder::focusChanged(focused);
            if (!focused)
                XMapWindow(glXGetCurrentDisplay(), glXGetCurrentDrawable());
        }
    } recorder;
    recorder.steps = {[] { XUnmapWindow(glXGetCurrentDisplay(), glXGetCurrentDrawable()); }};
    recorder.enough = 2;
    run(recorder);
    EXPECT_THAT(recorder.reports, testing::ElementsAre(std::vector<int>{'f', false}, std::vector<int>{'f', true}));
}

TEST(AppGlutWindow, itFillsTheScreenAndComesBackToItsPlaceAlsoWithoutAWindowManager)
{
    Mover mover;
    for (const bool full : {false, true, false})
    {
        mover.steps.push_back([=] { AppGlutWindow::instance()->setFullscreen(full); });
        mover.steps.insert(mover.steps.end(), 10, [] {});
    }
    run(mover);
    int width = 0, height = 0;
    AppGlutWindow::getScreenSize(width, height);
    EXPECT_THAT(mover.places, testing::Contains(std::vector<int>{0, 0, width, height}));
    EXPECT_EQ(mover.places.back(), mover.places.front());
}
