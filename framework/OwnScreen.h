#pragma once

#include "framework/TestWindow.h"

// For tests that other ones would disturb on the common screen, or that change it. Ends by itself when we have gone.
inline void moveToOwnScreen()
{
    if (!std::getenv("DISPLAY"))
        endWithoutDisplay();
    static bool moved = false;
    if (moved || AppGlutWindow::instance())
        return;
    moved = true;
    FILE* const server = popen("exec Xvfb -displayfd 1 -terminate -nolisten tcp 2>/dev/null", "r");
    char number[8] = {};
    if (server && std::fscanf(server, "%7s", number) == 1)
        setenv("DISPLAY", (std::string(":") + number).c_str(), 1);
}
