#pragma once

#include "framework/Batch.h"
#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"
#include "framework/TestWindow.h"

#include <GL/gl.h>
#include <cstdint>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <memory>
#include <string>
#include <vector>

// For tests that draw in a real window and read the picture back.
class Drawing : public testing::Test
{
protected:
    static constexpr int width = 400, height = 300;

    void SetUp() override
    {
        openTestWindow(width, height);
        beginFrame(width, height);
    }

    void finish()
    {
        redrawNextFrame();
        endFrame();
        pixels.resize(width * height);
        glReadPixels(0, 0, width, height, GL_BGRA, GL_UNSIGNED_BYTE, pixels.data());
    }

    // 0xRRGGBB, from the top left.
    uint32_t at(int x, int y) const { return pixels[(height - 1 - y) * width + x] & 0xFFFFFF; }

    ScreenMetrics metrics;
    TexturePages textures;
    std::vector<uint32_t> pixels;
};
