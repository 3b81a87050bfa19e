#pragma once

#include "framework/WindowParts.h"

#include <array>
#include <cstdint>
#include <vector>

struct Vertex
{
    float x, y, u, v;    // window pixels, texture pixels
    uint32_t color;      // bytes R G B A, multiplied by alpha
};

struct Clip
{
    bool on = false;
    ofRectangle rect;
    bool operator==(const Clip&) const = default;
};

// The corners in turn. Software renderers fill an upright one twice as fast as the two triangles that it is made of.
using Quad = std::array<Vertex, 4>;

// Quads that go to OpenGL in one call.
struct Run
{
    int texture;
    Clip clip;
    size_t start, end;
};

// All that the window shows at one moment.
struct Frame
{
    int width = 0, height = 0;
    std::vector<Quad> quads;
    std::vector<Run> runs;

    ofRectangle getWindow() const;
};

struct FrameChange
{
    WindowParts parts;       // none when both frames look the same
    bool isSlight = true;    // a little turning, drifting or fading that hardly anybody sees from one frame to the next
};

FrameChange findChange(const Frame& from, const Frame& to);
void sendToOpenGl(const Frame& frame, const WindowParts& parts);
