#pragma once

#include "media/ImageManager.h"

#include <string>
#include <vector>

struct WindowSize
{
    int width = 0, height = 0;
    bool operator==(const WindowSize&) const = default;
};

// Of the two shapes that the game is drawn for, the one nearer to the screen's, in a size that fits the part of it that
// is free.
WindowSize chooseWindowSize(WindowSize screen, WindowSize free);

// A shape of the screen from "fallback.xml": its design size and where its layouts and pictures lie.
struct ScreenShape
{
    std::string name = "4x3";    // of its folder
    WindowSize design = {1024, 768};
    std::vector<ResolutionFolder> resolutions = {{"1024x768", 1}};
};

// The shape nearest to the window's. A broken entry is left out and named in the log.
ScreenShape loadScreenShape(const std::string& path, WindowSize window);
