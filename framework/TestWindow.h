/*
 * Helpers for tests that draw: they read files and fonts into memory and open a window that later
 * calls find again.
 */
#pragma once

#include "framework/AppGlutWindow.h"
#include "framework/TestPicture.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <memory>
#include <string>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

inline std::shared_ptr<const std::string> readFile(const std::string& path)
{
    // A file that cannot be opened gives an empty string, not a null pointer.
    std::ifstream file(path, std::ios::binary);
    return std::make_shared<const std::string>(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
}

inline std::shared_ptr<const std::string> readFont(const std::string& name)
{
    return readFile("/usr/share/fonts/truetype/" + name);
}

[[noreturn]] inline void endWithoutDisplay()
{
    std::fputs("These tests draw and need a display; ./check brings one.\n", stderr);
    // Ends without running exit handlers or destructors of statics.
    std::_Exit(1);
}

// Tests of one program share a window.
inline void openTestWindow(int width, int height)
{
    static AppGlutWindow window;
    // The size given by later calls has no effect.
    if (AppGlutWindow::instance())
        return;
    if (!window.open("Test", width, height))
        endWithoutDisplay();
#ifdef __SANITIZE_ADDRESS__
    // Registered after the window was constructed, so it runs before the window's destructor.
    std::atexit(__lsan_do_leak_check);    // while the graphics driver is loaded and its own leaks can be told apart
#endif
}
