#include "framework/Monitor.h"

#include <X11/Xatom.h>
#include <X11/Xlib.h>
#include <X11/extensions/Xrandr.h>
#include <algorithm>
#include <memory>
#include <vector>

namespace
{
constexpr float titleBar = 40;    // pixels; nobody tells how high it gets before the window is there

Display* getDisplay()
{
    // Stays open: a display server without clients may start anew, and then freeglut finds it closed.
    static Display* const display = XOpenDisplay(nullptr);
    return display;
}

std::vector<long> readNumbers(Display* display, const char* name, Atom type)
{
    Atom foundType = None;
    int format = 0;
    unsigned long count = 0, left = 0;
    unsigned char* data = nullptr;
    XGetWindowProperty(display, DefaultRootWindow(display), XInternAtom(display, name, False), 0, 4, False, type,
                       &foundType, &format, &count, &left, &data);
    const std::unique_ptr<unsigned char, int (*)(void*)> owner(data, XFree);
    const long* numbers = reinterpret_cast<const long*>(data);
    return foundType == type && format == 32 ? std::vector<long>(numbers, numbers + count) : std::vector<long>();
}

bool hasWindowManager(Display* display)
{
    return !readNumbers(display, "_NET_SUPPORTING_WM_CHECK", XA_WINDOW).empty();
}

ofPoint findPointer(Display* display)
{
    Window child = None;
    int x = 0, y = 0, localX = 0, localY = 0;
    unsigned buttons = 0;
    XQueryPointer(display, DefaultRootWindow(display), &child, &child, &x, &y, &localX, &localY, &buttons);
    return {float(x), float(y), 0};
}

ofRectangle findWhole(Display* display, const ofPoint& place)
{
    const int screen = DefaultScreen(display);
    ofRectangle found = {0, 0, float(DisplayWidth(display, screen)), float(DisplayHeight(display, screen))};

    int event = 0, error = 0, major = 0, minor = 0;
    if (!XRRQueryExtension(display, &event, &error) || !XRRQueryVersion(display, &major, &minor) ||
        major * 100 + minor < 105)
        return found;

    int count = 0;
    const std::unique_ptr<XRRMonitorInfo, void (*)(XRRMonitorInfo*)> monitors(
        XRRGetMonitors(display, DefaultRootWindow(display), True, &count), XRRFreeMonitors);
    for (int i = 0; i < count; ++i)
    {
        const XRRMonitorInfo& monitor = monitors.get()[i];
        const bool isThere = place.x >= monitor.x && place.x < monitor.x + monitor.width && place.y >= monitor.y &&
                             place.y < monitor.y + monitor.height;
        if (isThere && monitor.width > 0 && monitor.height > 0)
            found = {float(monitor.x), float(monitor.y), float(monitor.width), float(monitor.height)};
    }
    return found;
}

Window findWindow(Display* display, Window parent, const std::string& title)
{
    char* name = nullptr;
    if (XFetchName(display, parent, &name) && name)
    {
        const std::unique_ptr<char, int (*)(void*)> owner(name, XFree);
        if (name == title)
            return parent;
    }

    Window root = None, above = None, *children = nullptr, found = None;
    unsigned count = 0;
    XQueryTree(display, parent, &root, &above, &children, &count);
    const std::unique_ptr<Window, int (*)(void*)> owner(children, XFree);
    for (unsigned i = 0; i < count && !found; ++i)
        found = findWindow(display, children[i], title);
    return found;
}
}

Monitor findMonitor()
{
    Display* const display = getDisplay();
    return display ? findMonitor(findPointer(display)) : Monitor();
}

Monitor findMonitor(const ofPoint& place)
{
    Display* const display = getDisplay();
    if (!display)
        return {};

    Monitor monitor;
    monitor.free = monitor.whole = findWhole(display, place);
    monitor.hasManager = hasWindowManager(display);
    const std::vector<long> area = readNumbers(display, "_NET_WORKAREA", XA_CARDINAL);
    if (area.size() == 4)
    {
        const ofRectangle free =
            rectIntersection(monitor.whole, {float(area[0]), float(area[1]), float(area[2]), float(area[3])});
        if (free.width > 0 && free.height > 0)
            monitor.free = free;
    }
    if (monitor.hasManager)
        monitor.free.height = std::max(1.0f, monitor.free.height - titleBar);
    return monitor;
}

bool bringToFront(const std::string& title)
{
    Display* const display = getDisplay();
    if (!display)
        return false;
    const auto oldHandler = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });    // windows close meanwhile
    const Window root = DefaultRootWindow(display), window = findWindow(display, root, title);
    if (window && hasWindowManager(display))
    {
        XEvent event = {};
        event.xclient.type = ClientMessage;
        event.xclient.window = window;
        event.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False);
        event.xclient.format = 32;
        event.xclient.data.l[0] = 2;    // the player asks for it, not the program
        XSendEvent(display, root, False, SubstructureRedirectMask | SubstructureNotifyMask, &event);
    }
    else if (window)
    {
        XMapRaised(display, window);
        XSetInputFocus(display, window, RevertToPointerRoot, CurrentTime);
    }
    XSync(display, False);
    XSetErrorHandler(oldHandler);
    return window != None;
}
