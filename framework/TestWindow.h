#pragma once

#include "framework/AppGlutWindow.h"

#include <cstdint>
#include <fstream>
#include <iterator>
#include <memory>
#include <string>
#include <vector>

#ifdef __SANITIZE_ADDRESS__
#include <cstdlib>
#include <sanitizer/lsan_interface.h>
#endif

// An uncompressed picture; colours are 0xAARRGGBB.
inline std::string makePicture(int columns, int rows, const std::vector<uint32_t>& colors)
{
    std::string bytes(18, '\0');
    bytes[2] = 2;
    bytes[12] = columns & 0xFF, bytes[13] = columns >> 8;
    bytes[14] = rows & 0xFF, bytes[15] = rows >> 8;
    bytes[16] = 32, bytes[17] = 0x28;    // with alpha, from the top
    bytes.append(reinterpret_cast<const char*>(colors.data()), colors.size() * 4);
    return bytes;
}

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
