/*
 * Opens a freeglut window and drives the game from it, frame by frame. freeglut calls plain
 * functions without an object, so these find the window through instance(), which open() publishes
 * before listen() registers them. run() takes in events, then updates, draws, shows the drawn
 * parts and sleeps until the next frame. close() only turns `running` false; the loop then ends,
 * and destroy() lets the close callback clear `window` and withdraw instance(). Some things are
 * asked of X directly, through the current display and drawable, and so need the window to be
 * there.
 */
#include "framework/AppGlutWindow.h"

#include "core/Device.h"
#include "core/Log.h"
#include "framework/Batch.h"
#include "framework/CloseButton.h"
#include "framework/FreeMemory.h"
#include "framework/Keyboard.h"
#include "framework/Monitor.h"
#include "framework/PictureFile.h"
#include "framework/PixelProgram.h"
#include "framework/SoftwareRenderer.h"

#include <GL/freeglut.h>
#include <GL/glx.h>
#include <X11/Xatom.h>
#include <X11/Xutil.h>
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

namespace
{
constexpr int backgroundFrameRate = 20;    // while the player works in another window
constexpr int unseenFrameRate = 10;

// freeglut reports what it cannot do without, and cannot go on afterwards.
void endWithoutWindow(const char*, va_list)
{
    ofLog(OF_FATAL_ERROR, "The game needs OpenGL, which this display does not offer.");
    std::_Exit(1);
}

// By this, desktops group the windows of a program.
void tellClass()
{
    // Arrays, because XClassHint wants pointers to writable characters.
    char name[] = "quorvane", kind[] = "Quorvane";
    XClassHint hint = {name, kind};
    XSetClassHint(glXGetCurrentDisplay(), glXGetCurrentDrawable(), &hint);
}
}

void FrameworkApp::closePressed()
{
    AppGlutWindow::instance()->close();
}

AppGlutWindow::AppGlutWindow() = default;

AppGlutWindow::~AppGlutWindow()
{
    destroy();
}

void AppGlutWindow::destroy()
{
    // The close callback sets `window` to 0, so a second call, as from the destructor after run(),
    // does nothing.
    if (!window)
        return;
    keyboard.reset();
    glutDestroyWindow(window);
    glutMainLoopEvent();    // closes it and reports back
}

bool AppGlutWindow::open(const std::string& title, int width, int height)
{
    keepFreeMemory();
    const Monitor monitor = findMonitor();
    // glutInit() ends the program when there is no display, so that is found out before it.
    if (monitor.whole.width == 0)
        return false;

    char name[] = "quorvane";
    char* arguments[] = {name, nullptr};
    int count = 1;
    glutInitErrorFunc(endWithoutWindow);
    // freeglut takes a second glutInit() for a fatal error.
    if (!glutGet(GLUT_INIT_STATE))
        glutInit(&count, arguments);
    glutInitDisplayMode(GLUT_RGB | GLUT_DOUBLE);
    glutInitWindowSize(width, height);
    // Left to itself, a window manager may choose another monitor than the one that the size was made for.
    const ofRectangle room = monitor.hasManager ? monitor.free : monitor.whole;
    // In a room that begins at 1920 and is 1920 wide, a window of 1280 goes to 2240. One of 2000
    // would go to 1880, left of the room, so the room's edge is taken instead.
    glutInitWindowPosition(std::max(room.x, room.x + (room.width - width) / 2),
                           std::max(room.y, room.y + (room.height - height) / 2));
    awaitsFocus = monitor.hasManager;
    // By default freeglut ends the whole program when its window is closed.
    glutSetOption(GLUT_ACTION_ON_WINDOW_CLOSE, GLUT_ACTION_CONTINUE_EXECUTION);
    window = glutCreateWindow(title.c_str());
    published.emplace(this);
    tellClass();
    keepDrawing(showsParts = canShowParts());
    usePixelProgram();
    listen();
    return true;
}

void AppGlutWindow::setIcon(const std::vector<std::string>& pictures)
{
    std::vector<unsigned long> icon;    // of each one its size, then 0xAARRGGBB
    for (const std::string& path : pictures)
    {
        std::string bytes;
        Device::instance()->readFile(path, bytes);
        const PictureFile picture(bytes);
        if (!picture || picture.getBitsPerPixel() != 32)
        {
            ofLog(OF_WARNING, "%s: no picture with transparent parts", path);
            continue;
        }
        icon.insert(icon.end(),
                    {static_cast<unsigned long>(picture.getWidth()), static_cast<unsigned long>(picture.getHeight())});
        const std::vector<uint8_t> pixels = picture.getPixels();
        for (auto pixel = pixels.begin(); pixel != pixels.end(); pixel += 4)
            icon.push_back(pixel[3] << 24ul | pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }
    Display* const display = glXGetCurrentDisplay();
    // Xlib takes data of format 32 as an array of long, even where a long has 64 bits, and the
    // count is in elements, not bytes. Without a usable picture the property becomes empty.
    XChangeProperty(display, glXGetCurrentDrawable(), XInternAtom(display, "_NET_WM_ICON", False), XA_CARDINAL, 32,
                    PropModeReplace, reinterpret_cast<const unsigned char*>(icon.data()), icon.size());
}

void AppGlutWindow::showDrawing()
{
    const WindowParts& parts = getDrawnParts();
    if (parts.empty())
        return;
    if (showsParts && isAsLargeAsTold())
    {
        // OpenGL counts from the bottom: in a height of 600, a part at 10 with a height of 50
        // starts at 540.
        for (const ofRectangle& part : parts)
            glXCopySubBufferMESA(glXGetCurrentDisplay(), glXGetCurrentDrawable(), part.x, height - part.y - part.height,
                                 part.width, part.height);
        return;
    }
    glutSwapBuffers();
    if (showsParts)
        redrawNextFrame();    // the window has just changed its size, and with the swap the drawing does so, too
}

// Asks the X server itself, since the fields width and height only follow in tellSize().
bool AppGlutWindow::isAsLargeAsTold() const
{
    Window root = None;
    int x = 0, y = 0;
    unsigned currentWidth = 0, currentHeight = 0, border = 0, depth = 0;
    XGetGeometry(glXGetCurrentDisplay(), glXGetCurrentDrawable(), &root, &x, &y, &currentWidth, &currentHeight, &border,
                 &depth);
    return static_cast<int>(currentWidth) == width && static_cast<int>(currentHeight) == height;
}

ofRectangle AppGlutWindow::getPlace() const
{
    return {float(glutGet(GLUT_WINDOW_X)), float(glutGet(GLUT_WINDOW_Y)), float(glutGet(GLUT_WINDOW_WIDTH)),
            float(glutGet(GLUT_WINDOW_HEIGHT))};
}

void AppGlutWindow::setPlace(const ofRectangle& place)
{
    XMoveResizeWindow(glXGetCurrentDisplay(), glXGetCurrentDrawable(), place.x, place.y, place.width, place.height);
}

void AppGlutWindow::tellSize()
{
    getSize(width, height);
    if (showsParts)
        glutSwapBuffers();    // only then the drawing takes the window's new size
    redrawNextFrame();
    if (app)
        app->windowResized(width, height);
}

void AppGlutWindow::getSize(int& width, int& height) const
{
    width = glutGet(GLUT_WINDOW_WIDTH);
    height = glutGet(GLUT_WINDOW_HEIGHT);
}

void AppGlutWindow::getScreenSize(int& width, int& height)
{
    const ofRectangle screen = findMonitor().whole;
    width = screen.width;
    height = screen.height;
}

void AppGlutWindow::listen()
{
    glutDisplayFunc(redrawNextFrame);    // a part of the window was covered
    glutReshapeFunc([](int, int) { instance()->tellSize(); });
    glutWindowStatusFunc([](int status) { instance()->see(status != GLUT_HIDDEN && status != GLUT_FULLY_COVERED); });
    // Called from within glutMainLoopEvent(), so run() has to test `running` before it touches the
    // window again.
    glutCloseFunc(
        []
        {
            AppGlutWindow& closed = *instance();
            closed.running = false;
            closed.window = 0;
            closed.published.reset();
        });

    glutMouseFunc([](int button, int state, int x, int y)
                  { instance()->pressButton(button, state == GLUT_DOWN, x, y); });
    glutMouseWheelFunc(
        [](int, int direction, int, int)
        {
            if (FrameworkApp* const app = instance()->app)
                app->mouseScrolled(0, direction > 0 ? -120 : 120);
        });
    glutMotionFunc(
        [](int x, int y)
        {
            answerAtOnce();
            const AppGlutWindow& window = *instance();
            // The set is sorted, so with 0 and 2 held the drag is reported for 0.
            if (window.app && !window.heldButtons.empty())
                window.app->mouseDragged(x, y, *window.heldButtons.begin());
        });
    glutPassiveMotionFunc(
        [](int x, int y)
        {
            if (FrameworkApp* const app = instance()->app)
                app->mouseMoved(x, y);
        });

    closeButton = std::make_unique<CloseButton>(glXGetCurrentDisplay());
    keyboard = std::make_unique<Keyboard>(glXGetCurrentDisplay(), glXGetCurrentDrawable(),
                                          [this](int code, bool down)
                                          {
                                              if (app)
                                                  down ? app->keyPressed(code) : app->keyReleased(code);
                                          });
}

void AppGlutWindow::see(bool visible)
{
    // After the first frame nothing is drawn while unseen, so coming back asks for a new drawing.
    if (visible && !seen)
        redrawNextFrame();
    seen = visible;
}

void AppGlutWindow::pressButton(int button, bool down, int x, int y)
{
    answerAtOnce();
    if (!app)
        return;
    if (down)
    {
        heldButtons.insert(button);
        app->mousePressed(x, y, button);
    }
    else
    {
        heldButtons.erase(button);
        app->mouseReleased(x, y, button);
    }
}

void AppGlutWindow::run(FrameworkApp& application)
{
    using Clock = std::chrono::steady_clock;

    app = &application;
    running = true;
    app->setup();
    // After setup(), so that the app is ready for it; sizes that came before run() reached no app.
    tellSize();

    auto nextFrame = Clock::now();
    auto nextFocusCheck = nextFrame;
    bool hasDrawn = false;    // the first picture is made in any case, since the game waits for it
    while (running)
    {
        keyboard->tellNews();
        glutMainLoopEvent();
        if (closeButton->takePress())
            app->closePressed();
        // Without the focus, it is looked for in each frame, so that its return shows at once;
        // with it, four times a second is enough. The events above may have closed the window,
        // hence `running`.
        if ((!focused || Clock::now() >= nextFocusCheck) && running)
        {
            checkFocus();
            keyboard->releaseForgotten();
            nextFocusCheck = Clock::now() + std::chrono::milliseconds(250);
        }
        if (running)
            app->update();
        if (running && (seen || !hasDrawn))
        {
            app->draw();
            showDrawing();
            hasDrawn = true;
        }
        giveBackFreeMemory();
        const int slowRate = seen ? backgroundFrameRate : unseenFrameRate;
        // At a frameRate of 60 a visible window in the background gets 20 and an unseen one 10; at
        // a frameRate of 15 the former stays at 15.
        const int rate = focused && seen ? frameRate : std::min(frameRate, slowRate);
        // At 60 a frame has 16666 microseconds. One that took 40 milliseconds is followed at once
        // by the next, and the lost time isn't made up by a burst of frames.
        nextFrame = std::max(Clock::now(), nextFrame + std::chrono::microseconds(1'000'000 / rate));
        std::this_thread::sleep_until(nextFrame);
    }

    // Callbacks may still report to the app while the window closes, and exit() comes after that,
    // so `app` is cleared last.
    destroy();
    app->exit();
    app = nullptr;
}

void AppGlutWindow::checkFocus()
{
    Window owner = None;
    int revert = 0;
    XGetInputFocus(glXGetCurrentDisplay(), &owner, &revert);
    const bool isOurs = owner == glXGetCurrentDrawable();
    // Once we have been given it, somebody deals it out, and None no longer means that it is free.
    awaitsFocus |= isOurs;
    // Under Wayland nobody has it while the player is in a window of another kind.
    const bool isFree = owner == PointerRoot || (owner == None && !awaitsFocus);
    const bool now = isOurs || (isFree && seen);    // where it follows the pointer, a minimised window has it, too
    if (now == focused)
        return;
    app->focusChanged(focused = now);
}

void AppGlutWindow::close()
{
    // Nothing but a flag, so that a signal handler can do it, too; the loop sees it at its next
    // test.
    running = false;
}

void AppGlutWindow::setFrameRate(int framesPerSecond)
{
    // At least 1, for run() divides by it.
    frameRate = std::max(1, framesPerSecond);
}

void AppGlutWindow::setFullscreen(bool on)
{
    // A second switch to full screen would otherwise store the screen's own place as the one to
    // return to.
    if (on == fullscreen)
        return;
    fullscreen = on;
    const ofRectangle place = getPlace();
    // The middle decides when the window lies across two monitors.
    const Monitor monitor = findMonitor({place.x + place.width / 2, place.y + place.height / 2, 0});
    if (monitor.hasManager)
    {
        on ? glutFullScreen() : glutLeaveFullScreen();
        return;
    }
    if (on)
        placeInWindow = place;
    setPlace(on ? monitor.whole : placeInWindow);
}

bool AppGlutWindow::isFullscreen() const
{
    return fullscreen;
}

void AppGlutWindow::minimize()
{
    glutIconifyWindow();
}

void AppGlutWindow::restore()
{
    glutShowWindow();
}

int ofGetWindowMode()
{
    const AppGlutWindow* const window = AppGlutWindow::instance();
    // Before open() and after closing there is no instance, which counts as not in full screen.
    return window && window->isFullscreen() ? 1 : 0;
}
