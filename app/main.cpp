#include "app/RegisterTypes.h"
#include "app/ScreenShape.h"
#include "app/WinQVApp32.h"
#include "core/Log.h"
#include "framework/Monitor.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

static WindowSize toSize(const ofRectangle& area)
{
    return {static_cast<int>(area.width), static_cast<int>(area.height)};
}

int main(int argumentCount, char** arguments)
{
    if (std::getenv("QUORVANE_VERBOSE"))
        setLogLevel(OF_VERBOSE);

    std::error_code error;
    const fs::path dataRoot = fs::read_symlink("/proc/self/exe", error).parent_path() / "data";
    if (!fs::is_directory(dataRoot, error))
    {
        ofLog(OF_FATAL_ERROR, "The game needs its data folder, and there is none at %s.", dataRoot.string());
        return 1;
    }

    const Monitor monitor = findMonitor();
    if (monitor.whole.width == 0)
    {
        ofLog(OF_FATAL_ERROR, "The game needs a graphical display, and there is none.");
        return 1;
    }

    registerTypes();
    WinQVApp32 app;
    AppGlutWindow window;
    WindowSize size = chooseWindowSize(toSize(monitor.whole), toSize(monitor.free));
    if (argumentCount > 1)    // for developers: "768x1024"
        std::sscanf(arguments[1], "%dx%d", &size.width, &size.height);
    if (!app.prepare(dataRoot.string(), size) || !window.open(WinQVApp32::title, size.width, size.height))
        std::_Exit(1);
    window.setIcon({dataRoot / "icon_small.png", dataRoot / "icon.png"});

    // When the player's session ends, the game saves as if they had closed it.
    for (const int end : {SIGHUP, SIGINT, SIGTERM})
        std::signal(end,
                    [](int)
                    {
                        if (AppGlutWindow* const open = AppGlutWindow::instance())    // else it ends already
                            open->close();
                    });
    window.run(app);
    std::_Exit(0);    // a thread that waits for a server must not hold the program up
}
