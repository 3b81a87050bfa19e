#pragma once

#include "framework/AppGlutWindow.h"
#include "framework/TestPicture.h"

#include <fstream>
#include <iterator>
#include <memory>
#include <string>

#ifdef __SANITIZE_ADDRESS__
#include <cstdlib>
#include <sanitizer/lsan_interface.h>
#endif

inline std::shared_ptr<const std::string> readFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    return std::make_shared<const std::string>(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
}

inline std::shared_ptr<const std::string> readFont(const std::string& name)
{
    return readFile("/usr/share/fonts/truetype/" + name);
}

// Tests of one program share a window. False without a display.
inline bool openTestWindow(int width, int height)
{
    static AppGlutWindow window;
    if (AppGlutWindow::instance())
        return true;
    if (!window.open("Test", width, height))
        return false;
#ifdef __SANITIZE_ADDRESS__
    std::atexit(__lsan_do_leak_check);    // while the graphics driver is loaded and its own leaks can be told apart
#endif
    return true;
}
