/*
 * Runs an Xvfb server as a child process and holds a connection of its own to it. Input goes
 * through xdotool, started anew for each call with the name of this display; colours and pictures
 * are read over the connection. The constructor returns only with a server that answers, and
 * close() serves both failed attempts and the destructor.
 */
#include "robot/RobotScreen.h"

#include <FreeImage.h>
#include <Poco/Pipe.h>
#include <Poco/PipeStream.h>
#include <csignal>
#include <memory>
#include <random>
#include <sstream>
#include <stdexcept>
#define BOOL BoolOfX    // FreeImage has one of its own
#include <X11/Xlib.h>
#include <X11/Xutil.h>

using Poco::Process;

namespace
{
struct ImageDeleter
{
    // XDestroyImage frees the pixels together with the structure.
    void operator()(XImage* image) const { XDestroyImage(image); }
};
using ScreenImage = std::unique_ptr<XImage, ImageDeleter>;

ScreenImage readScreen(Display* display, int x, int y, int width, int height)
{
    // The root window is read with whatever windows lie visibly on it, so this is the screen as a
    // person would see it.
    return ScreenImage(XGetImage(display, DefaultRootWindow(display), x, y, width, height, AllPlanes, ZPixmap));
}
}

// Many robots may start at once, so each looks for its screen in a place of its own.
RobotScreen::RobotScreen(int width, int height, bool hasOpenGl)
{
    std::ostringstream size;
    // For example "1024x768x24", the last number being the colour depth.
    size << width << 'x' << height << "x24";
    std::random_device random;
    for (int attempt = 0; attempt < 10 && !display; ++attempt)
    {
        name = ":" + std::to_string(std::uniform_int_distribution(1000, 50000)(random));
        Poco::Pipe greeting;
        // With "-displayfd 1" the server writes its number to standard output once it accepts
        // connections, so reading the pipe replaces a guess at how long it takes.
        server = Process::launch("Xvfb",
                                 {name, "-displayfd", "1", "-screen", "0", size.str(), "-nolisten", "tcp",
                                  hasOpenGl ? "+extension" : "-extension", "GLX"},
                                 nullptr, &greeting, nullptr);
        Poco::PipeInputStream output(greeting);
        std::string number;
        if (std::getline(output, number))    // it is ready; nothing when the place is taken
            display = XOpenDisplay(name.c_str());
        // Each failed server is stopped before the next attempt. The destructor wouldn't do it, as
        // it doesn't run when a constructor throws.
        if (!display)
            close();
    }
    if (!display)
        throw std::runtime_error("There is no screen for the game");
}

RobotScreen::~RobotScreen()
{
    close();
}

void RobotScreen::close()
{
    // The connection is closed before its server stops, since Xlib by default ends the whole
    // program when it loses a server. After a failed attempt there is no connection to close.
    if (display)
        XCloseDisplay(display);
    kill(server->id(), SIGTERM);
    // Waiting also collects the ended process, which would otherwise stay behind as a zombie.
    server->wait();
}

void RobotScreen::control(const Process::Args& actions) const
{
    // Waiting for xdotool keeps successive actions in order. DISPLAY is given to this child alone,
    // so robots with different screens don't disturb each other.
    Process::launch("xdotool", actions, nullptr, nullptr, nullptr, {{"DISPLAY", name}}).wait();
}

void RobotScreen::cover()
{
    const int screen = DefaultScreen(display);
    XSetWindowAttributes attributes = {};
    // A window manager would leave such a window where it is, without a frame.
    attributes.override_redirect = True;
    const Window window = XCreateWindow(display, DefaultRootWindow(display), 0, 0, DisplayWidth(display, screen),
                                        DisplayHeight(display, screen), 0, CopyFromParent, InputOutput, nullptr,
                                        CWOverrideRedirect, &attributes);
    XMapRaised(display, window);
    // Xlib only queues requests; this waits until the server has handled them. The window stays
    // until the connection closes.
    XSync(display, False);
}

uint32_t RobotScreen::getColor(int x, int y) const
{
    // The mask drops whatever stands above the 24 bits of colour.
    return XGetPixel(readScreen(display, x, y, 1, 1).get(), 0, 0) & 0xFFFFFF;
}

bool RobotScreen::save(const std::string& path) const
{
    const int screen = DefaultScreen(display);
    const ScreenImage image = readScreen(display, 0, 0, DisplayWidth(display, screen), DisplayHeight(display, screen));
    // TRUE says that the first row is the top one; otherwise the picture would be upside down.
    // FreeImage copies the pixels, so both bitmaps are unloaded separately from the image.
    FIBITMAP* const full = FreeImage_ConvertFromRawBits(reinterpret_cast<BYTE*>(image->data), image->width,
                                                        image->height, image->bytes_per_line, 32, FI_RGBA_RED_MASK,
                                                        FI_RGBA_GREEN_MASK, FI_RGBA_BLUE_MASK, TRUE);
    // The fourth byte of a screen pixel holds no transparency, so it is left out of the PNG.
    FIBITMAP* const picture = FreeImage_ConvertTo24Bits(full);
    const bool saved = FreeImage_Save(FIF_PNG, picture, path.c_str(), PNG_DEFAULT);
    FreeImage_Unload(picture);
    FreeImage_Unload(full);
    return saved;
}
