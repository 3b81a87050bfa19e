/*
 * Compares two frames quad by quad to find where the window differs, and draws a frame within
 * given parts only. findChange lets a Walk go over each frame in step and gathers the old and new
 * places of differing quads in a Difference, which also judges whether the change is slight.
 * sendToOpenGl sets up the state, blackens the parts and then takes the runs in their order, so
 * that later quads cover earlier ones. Both rely on runs that cover the quads without gaps, none
 * of them empty.
 */
#include "framework/Frame.h"

#include "framework/TexturePages.h"

#include <GL/gl.h>
#include <algorithm>
#include <climits>
#include <cmath>
#include <cstring>

namespace
{
constexpr float slightMove = 2;     // pixels
constexpr int slightFading = 20;    // of 255
constexpr float letterSize = 32;    // pixels
constexpr int lookAhead = 8;        // quads

bool isNear(const Vertex& a, const Vertex& b)
{
    for (int shift = 0; shift < 32; shift += 8)
        if (std::abs(static_cast<int>(a.color >> shift & 0xFF) - static_cast<int>(b.color >> shift & 0xFF)) >
            slightFading)
            return false;
    return std::abs(a.x - b.x) < slightMove && std::abs(a.y - b.y) < slightMove;
}

// Goes from quad to quad.
struct Walk
{
    explicit Walk(const Frame& frame)
        : quad(frame.quads.data()), run(frame.runs.data()), first(quad), end(quad + frame.quads.size())
    {
    }
    Walk& operator++()
    {
        // With runs that end at 3 and 5, the step onto quad 3 changes to the second run. Behind
        // the last quad, `run` points past the end, so a walk has to be tested before its run is
        // read.
        if (++quad == first + run->end)
            ++run;
        return *this;
    }
    explicit operator bool() const { return quad != end; }

    const Quad* quad;
    const Run* run;
    const Quad *first, *end;
};

bool isSame(const Walk& a, const Walk& b)
{
    // Comparing bytes works because a Vertex is five values of four bytes with no padding between
    // them.
    return a.run->texture == b.run->texture && a.run->clip == b.run->clip &&
           std::memcmp(a.quad, b.quad, sizeof(Quad)) == 0;
}

// A letter that moves has several pictures.
bool isNear(const Walk& a, const Walk& b)
{
    const Quad &p = *a.quad, &q = *b.quad;
    const bool isLetter = std::abs(p[1].x - p[0].x) < letterSize && std::abs(p[2].y - p[0].y) < letterSize;
    // The first corner's u and v stand for the whole picture. Whatever is under 32 pixels both
    // ways passes with any picture, even one of another texture.
    const bool isSamePicture = a.run->texture == b.run->texture && p[0].u == q[0].u && p[0].v == q[0].v;
    return (isSamePicture || isLetter) && a.run->clip == b.run->clip &&
           std::equal(p.begin(), p.end(), q.begin(), [](const Vertex& a, const Vertex& b) { return isNear(a, b); });
}

// How many quads further on there is one that can be this one a moment later or earlier; 0 when there is none.
int findNear(const Walk& walk, Walk other)
{
    for (int distance = 1; distance <= lookAhead && ++other; ++distance)
        if (isNear(walk, other))
            return distance;
    return 0;
}

// Gathers where two frames differ.
class Difference
{
public:
    explicit Difference(const Frame& frame) : window(frame.getWindow()) {}

    // What has come or gone in between, such as a spark, doesn't touch the others.
    void compare(Walk from, Walk to)
    {
        for (; from && to; ++from, ++to)
        {
            if (isSame(from, to))
                continue;
            if (!isNear(from, to))
            {
                // With `to` at 100 and `from` at 60 with 100 next, `gone` is 1: the quad at 60 is
                // added alone, and then both walks stand at 100. If neither side finds a partner,
                // both counts are 0, the two quads are treated as a pair and the change is no
                // longer slight.
                const int gone = findNear(to, from);
                const int come = gone ? 0 : findNear(from, to);
                addLonely(from, gone);
                addLonely(to, come);
                isSlight &= gone || come;
            }
            // A near quad still differs, so its old place has to be drawn again as well as its new
            // one.
            if (!isSame(from, to))
                add(from), add(to);
        }
        // At most one of the walks has quads left here.
        addLonely(from, INT_MAX);
        addLonely(to, INT_MAX);
    }

    FrameChange get()
    {
        parts.fit(window);
        return {parts, isSlight};
    }

private:
    void addLonely(Walk& walk, int count)
    {
        for (; count > 0 && walk; --count, ++walk)
        {
            const Vertex& corner = walk.quad->front();
            // The positions are equal, so only the first corner's colour decides: each channel,
            // alpha included, may be 20 at most.
            isSlight = isSlight && isNear(corner, {corner.x, corner.y, 0, 0, 0});    // still or already dark
            add(walk);
        }
    }

    void add(const Walk& walk)
    {
        const auto& [a, b, c, d] = *walk.quad;
        const auto [left, right] = std::minmax({a.x, b.x, c.x, d.x});
        const auto [top, bottom] = std::minmax({a.y, b.y, c.y, d.y});
        const ofRectangle place = {left, top, right - left, bottom - top};
        const Clip& clip = walk.run->clip;
        parts.add(clip.on ? rectIntersection(clip.rect, place) : place);
    }

    ofRectangle window;
    WindowParts parts;
    bool isSlight = true;
};

// OpenGL counts from the bottom.
void drawOnlyIn(const ofRectangle& rect, int windowHeight)
{
    // The edges are rounded, not the size, so that neighbours with a common edge leave no gap. In
    // a window 300 high, a part from 50 to 60 begins at 240 for OpenGL.
    const int left = std::lround(rect.x), right = std::lround(rect.x + rect.width);
    const int top = std::lround(rect.y), bottom = std::lround(rect.y + rect.height);
    glScissor(left, windowHeight - bottom, right - left, bottom - top);
}

// False only when all corners lie on or beyond the same side. A turned quad can pass although it
// misses the part; the scissor then cuts it off.
bool touches(const Quad& quad, const ofRectangle& part)
{
    const auto areAll = [&quad](const auto& beyond) { return std::all_of(quad.begin(), quad.end(), beyond); };
    const float right = part.x + part.width, bottom = part.y + part.height;
    return !areAll([=](const Vertex& corner) { return corner.x <= part.x; }) &&
           !areAll([=](const Vertex& corner) { return corner.x >= right; }) &&
           !areAll([=](const Vertex& corner) { return corner.y <= part.y; }) &&
           !areAll([=](const Vertex& corner) { return corner.y >= bottom; });
}

void useCorners(const Quad& first)
{
    glVertexPointer(2, GL_FLOAT, sizeof(Vertex), &first[0].x);
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &first[0].u);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Vertex), &first[0].color);
}

void drawInOneCall(size_t start, size_t end)
{
    glDrawArrays(GL_QUADS, start * std::tuple_size_v<Quad>, (end - start) * std::tuple_size_v<Quad>);
}

// The whole window is cleared at hardly any cost. A part of it is drawn like a picture: to clear it, software renderers
// would compile a program of its own.
void drawDarkness(const Frame& frame, const WindowParts& parts)
{
    const uint32_t black = 0xFF000000;
    const TexturePlace white = TexturePages::instance().getWhitePixel(frame.runs.empty() ? -1 : frame.runs[0].texture);
    const float u = white.x + 0.5f, v = white.y + 0.5f;
    const float right = frame.width, bottom = frame.height;
    const Quad window = {
        {{0, 0, u, v, black}, {right, 0, u, v, black}, {right, bottom, u, v, black}, {0, bottom, u, v, black}}};
    TexturePages::instance().bind(white.texture);
    // The pointers lead to a local quad, so sendToOpenGl has to call useCorners again before it
    // draws the frame's own quads.
    useCorners(window);
    glClearColor(0, 0, 0, 1);
    for (const ofRectangle& part : parts)
    {
        drawOnlyIn(part, frame.height);
        if (part == frame.getWindow())
            glClear(GL_COLOR_BUFFER_BIT);
        else
            drawInOneCall(0, 1);
    }
}

void drawPart(const Frame& frame, const Run& run, const ofRectangle& part)
{
    const ofRectangle visible = run.clip.on ? rectIntersection(run.clip.rect, part) : part;
    if (visible.width <= 0 || visible.height <= 0)
        return;
    drawOnlyIn(visible, frame.height);

    // Those in a row go together.
    for (size_t start = run.start; start < run.end; ++start)
    {
        size_t end = start;
        while (end < run.end && touches(frame.quads[end], visible))
            ++end;
        if (end > start)
            drawInOneCall(start, end);
        // The quad at `end` has failed the test or the run is over, so the loop may step past it.
        // If quads 1, 2 and 4 of six touch, the calls are 1 to 3 and 4 to 5.
        start = end;
    }
}
}

ofRectangle Frame::getWindow() const
{
    return {0, 0, static_cast<float>(width), static_cast<float>(height)};
}

FrameChange findChange(const Frame& from, const Frame& to)
{
    if (from.width != to.width || from.height != to.height)
    {
        FrameChange change = {{}, false};
        change.parts.add(to.getWindow());
        return change;
    }

    Difference difference(to);
    difference.compare(Walk(from), Walk(to));
    return difference.get();
}

void sendToOpenGl(const Frame& frame, const WindowParts& parts)
{
    glViewport(0, 0, frame.width, frame.height);
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrtho(0, frame.width, frame.height, 0, -1, 1);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();

    glEnable(GL_SCISSOR_TEST);
    glEnable(GL_TEXTURE_2D);
    glEnable(GL_BLEND);
    // Colours come multiplied by alpha, so they are added as they are. Alpha 0 dims nothing below,
    // which adds light; alpha 255 replaces what was there.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnableClientState(GL_VERTEX_ARRAY);
    glEnableClientState(GL_TEXTURE_COORD_ARRAY);
    glEnableClientState(GL_COLOR_ARRAY);
    drawDarkness(frame, parts);
    if (frame.quads.empty())
        return;
    useCorners(frame.quads.front());
    for (const Run& run : frame.runs)
    {
        TexturePages::instance().bind(run.texture);
        for (const ofRectangle& part : parts)
            drawPart(frame, run, part);
    }
}
