#include "framework/Monitor.h"

#include "framework/OwnScreen.h"

#include <gtest/gtest.h>

#include <X11/Xatom.h>
#include <X11/extensions/Xrandr.h>

namespace
{
class TwoMonitors : public testing::Test
{
protected:
    // The screen's own output belongs to the left one, or it would count as a third.
    void SetUp() override
    {
        XRRScreenResources* const resources = XRRGetScreenResources(display, root);
        ASSERT_GT(resources->noutput, 0);
        set("left", {0, 0, 500, 768}, resources->outputs, 1);
        set("right", {500, 0, 524, 400}, nullptr, 0);
        XRRFreeScreenResources(resources);
    }
    void TearDown() override
    {
        for (const char* name : {"left", "right"})
            XRRDeleteMonitor(display, root, XInternAtom(display, name, False));
        XDeleteProperty(display, root, workArea);
        XCloseDisplay(display);
    }

    void set(const char* name, const ofRectangle& place, RROutput* outputs, int count)
    {
        XRRMonitorInfo* const monitor = XRRAllocateMonitor(display, count);
        monitor->name = XInternAtom(display, name, False);
        monitor->x = place.x, monitor->y = place.y, monitor->width = place.width, monitor->height = place.height;
        monitor->mwidth = monitor->mheight = 100;
        std::copy_n(outputs, count, monitor->outputs);
        XRRSetMonitor(display, root, monitor);
        XRRFreeMonitors(monitor);
    }
    void movePointer(int x, int y)
    {
        XWarpPointer(display, None, root, 0, 0, 0, 0, x, y);
        XSync(display, False);
    }

    Display* const display = (moveToOwnScreen(), XOpenDisplay(nullptr));
    const Window root = DefaultRootWindow(display);
    const Atom workArea = XInternAtom(display, "_NET_WORKAREA", False);
};
}

TEST_F(TwoMonitors, theGameOpensOnTheOneWithThePointer)
{
    movePointer(100, 600);
    EXPECT_EQ(findMonitor().whole, (ofRectangle{0, 0, 500, 768}));
    movePointer(700, 10);
    EXPECT_EQ(findMonitor().whole, (ofRectangle{500, 0, 524, 400}));
}

TEST_F(TwoMonitors, aPanelTakesItsPlaceFromTheOneItIsOn)
{
    const long free[] = {0, 0, 1024, 740};    // of all monitors together
    XChangeProperty(display, root, workArea, XA_CARDINAL, 32, PropModeReplace,
                    reinterpret_cast<const unsigned char*>(free), 4);
    movePointer(100, 100);
    EXPECT_EQ(findMonitor().free, (ofRectangle{0, 0, 500, 740}));
    movePointer(700, 100);
    EXPECT_EQ(findMonitor().free, (ofRectangle{500, 0, 524, 400}));
}
