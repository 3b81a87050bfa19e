#pragma once

#include "core/Geometry.h"
#include "core/Published.h"

#include <atomic>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

class CloseButton;
class Keyboard;

// What the window calls, on the main thread. Positions are pixels from the top left of the window.
class FrameworkApp
{
public:
    virtual ~FrameworkApp() = default;
    virtual void setup() {}
    virtual void update() {}
    virtual void draw() {}
    virtual void exit() {}
    virtual void mousePressed(int, int, int) {}    // x, y, button (0 left, 1 middle, 2 right)
    virtual void mouseDragged(int, int, int) {}
    virtual void mouseReleased(int, int, int) {}
    virtual void mouseMoved(int, int) {}
    virtual void mouseScrolled(int, int) {}    // one notch towards the player (0, 120), away (0, -120)
    virtual void keyPressed(int) {}            // codes as in core/KeyCode.h
    virtual void keyReleased(int) {}           // the code that the press reported
    virtual void windowResized(int, int) {}
    virtual void focusChanged(bool) {}
    virtual void closePressed();    // the window's own button; closes it
};

class AppGlutWindow
{
public:
    AppGlutWindow();
    AppGlutWindow(const AppGlutWindow&) = delete;
    ~AppGlutWindow();

    static AppGlutWindow* instance() { return Published<AppGlutWindow>::get(); }    // null while it isn't open
    bool open(const std::string& title, int width, int height);                     // false without a display
    void setIcon(const std::vector<std::string>& pictures);    // files of one picture in several sizes
    void run(FrameworkApp& app);               // setup, then events, update, draw at the frame rate until close(); exit
    void close();                              // from anywhere, also from a signal
    void setFrameRate(int framesPerSecond);    // 60
    void setFullscreen(bool on);
    bool isFullscreen() const;
    bool hasGraphicsCard() const { return !showsParts; }
    void minimize();
    void restore();
    void getSize(int& width, int& height) const;
    static void getScreenSize(int& width, int& height);    // of the monitor with the pointer; 0 without a display

private:
    void destroy();
    void listen();
    void tellSize();
    void showDrawing();
    void see(bool visible);
    bool isAsLargeAsTold() const;
    ofRectangle getPlace() const;    // on the desktop
    void setPlace(const ofRectangle& place);
    void pressButton(int button, bool down, int x, int y);
    void checkFocus();

    FrameworkApp* app = nullptr;
    int window = 0;
    int width = 0, height = 0;    // as the game knows them
    int frameRate = 60;
    std::atomic<bool> running = false;
    bool fullscreen = false;
    ofRectangle placeInWindow;    // where it was before it filled the screen, when nobody else knows
    bool focused = true;
    bool awaitsFocus = false;    // somebody gives it; else we have it as long as nobody else does
    bool seen = true;            // not minimised, nor wholly covered
    bool showsParts = false;
    std::set<int> heldButtons;    // the leftmost one drags
    std::unique_ptr<Keyboard> keyboard;
    std::unique_ptr<CloseButton> closeButton;
    std::optional<Published<AppGlutWindow>> published;
};

int ofGetWindowMode();    // 0 in a window, 1 in full screen
