/*
 * Turns drawing calls into quads in window pixels with finished colours, and sends the gathered
 * frame to OpenGL only when it differs from the one last shown. beginFrame resets the one
 * `canvas`; until endFrame, calls change its matrix, style, factor and clip, or append quads under
 * that state. endFrame compares the result with `shown`, decides whether a slight change can wait,
 * and swaps the two frames after sending.
 */
#include "framework/Graphics.h"

#include "framework/AppGlutWindow.h"
#include "framework/Batch.h"
#include "framework/Frame.h"
#include "framework/ScalingImage.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace
{
struct Style
{
    ofColor color;
    bool additive = false;
};

struct Factor
{
    float r = 1, g = 1, b = 1, a = 1;
};

struct Canvas
{
    Frame frame;
    Affine matrix;
    Style style;
    Factor factor;
    Clip clip;
    std::vector<Affine> matrices;
    std::vector<Style> styles;
    std::vector<Factor> factors;
    std::vector<Clip> clips;
};

Canvas canvas;

const Frame unknown;
Frame shown;
bool isShownLost = true;
WindowParts drawnParts;

// Where a drawing is still there at the next frame, every pixel takes the processor's time. So only what has changed is
// drawn again, and slight changes not each time.
bool drawingStays = false;
constexpr int framesPerSlightChange = 3;
int framesSinceDrawn = 0;

// Needs values from 0 to 255, as a larger one would run into the next byte. R is the lowest, which
// on a little-endian processor gives the order R G B A in memory.
uint32_t toBytes(float r, float g, float b, float a)
{
    const auto byte = [](float value) { return static_cast<uint32_t>(value + 0.5f); };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

// Colour times factor. An additive picture covers nothing of what lies below, so it is one of alpha 0 here: both kinds
// of blending go in the same call.
uint32_t mixColor(const ofColor& color)
{
    const Factor& factor = canvas.factor;
    // White at alpha 128 without a factor becomes 128 in all four bytes, or 128, 128, 128, 0 when
    // additive.
    const float alpha = color.a * factor.a / 255;
    return toBytes(color.r * factor.r * alpha, color.g * factor.g * alpha, color.b * factor.b * alpha,
                   canvas.style.additive ? 0 : alpha * 255);
}

ofColor colorFromHex(uint32_t argb)
{
    const auto byte = [argb](int shift) { return static_cast<float>(argb >> shift & 0xFF); };
    return {byte(16), byte(8), byte(0), byte(24)};
}

void append(int texture, const Quad& quad)
{
    auto& [width, height, quads, runs] = canvas.frame;
    // Only the last run is looked at, since joining an earlier one would change what covers what.
    // Textures 1, 1, 2, 1 make three runs: 0 to 2, 2 to 3 and 3 to 4.
    if (runs.empty() || runs.back().texture != texture || runs.back().clip != canvas.clip)
        runs.push_back({texture, canvas.clip, quads.size(), quads.size()});
    ++runs.back().end;
    quads.push_back(quad);
}

void appendQuad(int texture, const ofPoint (&corners)[4], float left, float top, float right, float bottom)
{
    const uint32_t color = mixColor(canvas.style.color);
    append(texture, {{{corners[0].x, corners[0].y, left, top, color},
                      {corners[1].x, corners[1].y, right, top, color},
                      {corners[2].x, corners[2].y, right, bottom, color},
                      {corners[3].x, corners[3].y, left, bottom, color}}});
}

int lastTexture()
{
    return canvas.frame.runs.empty() ? -1 : canvas.frame.runs.back().texture;
}
}

Affine Affine::operator*(const Affine& inner) const
{
    // `inner` works on a point first, then this. Moving by 10 times scaling by 2 takes x = 3 to
    // 16.
    return {xx * inner.xx + yx * inner.xy, xy * inner.xx + yy * inner.xy,      xx * inner.yx + yx * inner.yy,
            xy * inner.yx + yy * inner.yy, xx * inner.x0 + yx * inner.y0 + x0, xy * inner.x0 + yy * inner.y0 + y0};
}

float Affine::scale() const
{
    // The root of how much an area grows: scaling by 2 and 8 gives 4, and turning changes nothing.
    return std::sqrt(std::abs(xx * yy - xy * yx));
}

const Affine& currentMatrix()
{
    return canvas.matrix;
}

bool isInWindow(const ofRectangle& target)
{
    const Affine& matrix = canvas.matrix;
    const float right = target.x + target.width, bottom = target.y + target.height;
    const ofPoint a = matrix(target.x, target.y), b = matrix(right, target.y), c = matrix(right, bottom),
                  d = matrix(target.x, bottom);
    const auto [left, farRight] = std::minmax({a.x, b.x, c.x, d.x});
    const auto [top, farBottom] = std::minmax({a.y, b.y, c.y, d.y});
    // Tests the box around the transformed corners, so a turned rectangle that just misses the
    // window may count as inside, but one that shows is not ruled out.
    return left < canvas.frame.width && farRight > 0 && top < canvas.frame.height && farBottom > 0;
}

void batchQuad(const TexturePlace& place, const ofRectangle& target, const ofRectangle& source)
{
    const Affine& matrix = canvas.matrix;
    const float right = target.x + target.width, bottom = target.y + target.height;
    const ofPoint corners[] = {matrix(target.x, target.y), matrix(right, target.y), matrix(right, bottom),
                               matrix(target.x, bottom)};
    const float left = place.x + source.x, top = place.y + source.y;
    appendQuad(place.texture, corners, left, top, left + source.width, top + source.height);
}

// The matrix doesn't apply here, as x and y are window pixels already. Colour, factor, blending
// and clip still do.
void batchPixels(const TexturePlace& place, float x, float y)
{
    const float right = x + place.width, bottom = y + place.height;
    appendQuad(place.texture, {{x, y}, {right, y}, {right, bottom}, {x, bottom}}, place.x, place.y,
               place.x + place.width, place.y + place.height);
}

const Frame& getGatheredFrame()
{
    return canvas.frame;
}

int drawCallsOfLastFrame()
{
    return shown.runs.size();
}

void answerAtOnce()
{
    // With the count this high, the next slight change doesn't wait.
    framesSinceDrawn = framesPerSlightChange;
}

void redrawNextFrame()
{
    isShownLost = true;
}

const WindowParts& getDrawnParts()
{
    return drawnParts;
}

void keepDrawing(bool stays)
{
    drawingStays = stays;
}

void beginFrame(int windowWidth, int windowHeight)
{
    // The arrays keep their memory.
    canvas.frame.quads.clear();
    canvas.frame.runs.clear();
    canvas.matrices.clear();
    canvas.styles.clear();
    canvas.factors.clear();
    canvas.clips.clear();

    canvas.frame.width = windowWidth;
    canvas.frame.height = windowHeight;
    canvas.matrix = {};
    canvas.style = {};
    canvas.factor = {};
    canvas.clip = {};
}

void endFrame()
{
    TexturePages& textures = TexturePages::instance();
    drawnParts = {};
    ++framesSinceDrawn;
    if (AppGlutWindow::instance())
    {
        // `|=` has takeWritten called even when the flag is already set, where `||` would skip it.
        isShownLost |= textures.takeWritten();
        // `unknown` has no size, so against it the whole window counts as changed, and not
        // slightly, which rules out waiting.
        const FrameChange change = findChange(isShownLost ? unknown : shown, canvas.frame);
        // After a drawing the count goes 1, 2, 3, and a slight change waits during the first two.
        // Meanwhile `shown` stays what is on screen, so small steps add up in the comparison
        // instead of getting lost.
        const bool canWait = drawingStays && change.isSlight && framesSinceDrawn < framesPerSlightChange;
        if (!change.parts.empty() && !canWait)
        {
            if (drawingStays)
                drawnParts = change.parts;
            else
                drawnParts.add(canvas.frame.getWindow());
            sendToOpenGl(canvas.frame, drawnParts);
            // From here canvas.frame holds the frame shown before, until beginFrame clears it and
            // uses its arrays again.
            std::swap(canvas.frame, shown);
            isShownLost = false;
            framesSinceDrawn = 0;
        }
    }
    ScalingImage::forgetUnseenOriginals();
    textures.clearReturned();
}

// Window pixels to one of the picture's, as the first three corners have it.
static float getMagnification(const ScalingImage& image, const TexturedVertex* corners)
{
    const TexturedVertex &a = corners[0], &b = corners[1], &c = corners[2];
    const float drawn = std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y));
    const float taken = std::abs((b.u - a.u) * (c.v - a.v) - (c.u - a.u) * (b.v - a.v)) * image.getPixelWidth() *
                        image.getPixelHeight();
    // A picture of 100 by 100 drawn whole at 50 by 50 gives the root of 2500 / 10000, so 0.5,
    // times the matrix's scale. Corners that take no area of the picture give 1.
    return taken > 0 ? std::sqrt(drawn / taken) * canvas.matrix.scale() : 1;
}

void drawQuads(const ScalingImage* image, const TexturedVertex* corners, int count)
{
    // Has to come before getMagnification, which reads three corners. Further on, leftover corners
    // that don't fill a quad are dropped.
    if (count < 4)
        return;
    const TexturePlace place = image ? image->getPlace(getMagnification(*image, corners))
                                     : TexturePages::instance().getWhitePixel(lastTexture());
    if (!place)
        return;

    const auto toWindow = [&](const TexturedVertex& corner) -> Vertex
    {
        const ofPoint position = canvas.matrix(corner.x, corner.y);
        // Without a picture, 0.5 is the middle of the white pixel, so that its neighbours don't
        // mix in.
        const float u = image ? corner.u * place.width : 0.5f, v = image ? corner.v * place.height : 0.5f;
        return {position.x, position.y, place.x + u, place.y + v, mixColor(colorFromHex(corner.color))};
    };
    for (const TexturedVertex* corner = corners; corner + 4 <= corners + count; corner += 4)
        append(place.texture, {toWindow(corner[0]), toWindow(corner[1]), toWindow(corner[2]), toWindow(corner[3])});
}

void drawTriangles(const ScalingImage* image, const TexturedVertex* corners, int count)
{
    std::vector<TexturedVertex> quads;
    for (const TexturedVertex* corner = corners; corner + 3 <= corners + count; corner += 3)
        quads.insert(quads.end(), {corner[0], corner[1], corner[2], corner[2]});
    drawQuads(image, quads.data(), quads.size());
}

void ofSetColor(int r, int g, int b, int a)
{
    const auto clamp = [](int value) { return static_cast<float>(std::clamp(value, 0, 255)); };
    canvas.style.color = {clamp(r), clamp(g), clamp(b), clamp(a)};
}

void ofSetHexColor(uint32_t argb)
{
    canvas.style.color = colorFromHex(argb);
}

void ofPushColorFactor(int r, int g, int b, int a)
{
    const auto part = [](int value) { return std::clamp(value / 255.0f, 0.0f, 1.0f); };
    // The product so far is kept for the pop. Pushing 128 twice leaves a factor of about 0.25.
    canvas.factors.push_back(canvas.factor);
    canvas.factor.r *= part(r);
    canvas.factor.g *= part(g);
    canvas.factor.b *= part(b);
    canvas.factor.a *= part(a);
}

void ofPushColorFactorHex(uint32_t argb)
{
    ofPushColorFactor(argb >> 16 & 0xFF, argb >> 8 & 0xFF, argb & 0xFF, argb >> 24);
}

namespace
{
// Back to what the matching push remembered; false when there is none.
template <class T> bool pop(std::vector<T>& stack, T& current)
{
    if (stack.empty())
        return false;
    current = stack.back();
    stack.pop_back();
    return true;
}
}

void ofPopColorFactor()
{
    pop(canvas.factors, canvas.factor);
}

void ofEnableAlphaBlending()
{
    canvas.style.additive = false;
}

void ofEnableAdditiveBlending()
{
    canvas.style.additive = true;
}

int ofIsAlphaBlending()
{
    return canvas.style.additive ? 2 : 1;
}

void ofPushMatrix()
{
    canvas.matrices.push_back(canvas.matrix);
}

void ofPopMatrix()
{
    pop(canvas.matrices, canvas.matrix);
}

void ofTranslate(float x, float y, float)
{
    // Multiplied from the right, so it works in the coordinates that earlier calls have set up:
    // after ofScale(2, 2), moving by 10 is 20 pixels.
    canvas.matrix = canvas.matrix * Affine{1, 0, 0, 1, x, y};
}

void ofRotateZ(float degrees)
{
    const float angle = degrees * pi / 180;
    const float cosine = std::cos(angle), sine = std::sin(angle);
    canvas.matrix = canvas.matrix * Affine{cosine, sine, -sine, cosine, 0, 0};
}

void ofScale(float x, float y, float)
{
    canvas.matrix = canvas.matrix * Affine{x, 0, 0, y, 0, 0};
}

void ofMultMatrix(const ofMatrix4x4& matrix)
{
    const float* m = matrix.m;
    // The elements go column by column. Only what moves x and y within the plane is taken; depth
    // and perspective are dropped.
    canvas.matrix = canvas.matrix * Affine{m[0], m[1], m[4], m[5], m[12], m[13]};
}

void ofPushStyle()
{
    canvas.styles.push_back(canvas.style);
}

void ofPopStyle()
{
    pop(canvas.styles, canvas.style);
}

void ofRect(float x, float y, float width, float height)
{
    const TexturePlace white = TexturePages::instance().getWhitePixel(lastTexture());
    // A source without size puts all four corners on the middle of the white pixel.
    batchQuad(white, {x, y, width, height}, {0.5f, 0.5f, 0, 0});
}

void drawScaledRect(float x, float y, float width, float height)
{
    const float scale = ScreenMetrics::instance().contentScale;
    ofRect(x * scale, y * scale, width * scale, height * scale);
}

bool ofGetClipRect(ofRectangle& rect)
{
    if (canvas.clip.on)
        rect = canvas.clip.rect;
    return canvas.clip.on;
}

void ofPushClipRect()
{
    canvas.clips.push_back(canvas.clip);
}

void ofPopClipRect()
{
    // The other pops leave the state alone when their stack is empty; this one turns clipping off.
    if (!pop(canvas.clips, canvas.clip))
        canvas.clip = {};
}

void ofApplyScissor(const ofRectangle& pixels)
{
    // Replaces the clip in force instead of narrowing it, and takes no account of the matrix.
    canvas.clip = {true, pixels};
}

void ofPopScissor()
{
    // The rectangle is reset too: clips are compared whole, and a leftover one would begin a new
    // run.
    canvas.clip = {};
}
