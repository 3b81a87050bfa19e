#pragma once

#include "core/Geometry.h"
#include "framework/TexturePages.h"
#include "framework/WindowParts.h"

struct Frame;

// The way from pictures and letters into the one array of quads that Graphics.cpp gathers for a frame.

// x' = xx x + yx y + x0, y' = xy x + yy y + y0
struct Affine
{
    float xx = 1, xy = 0, yx = 0, yy = 1, x0 = 0, y0 = 0;
    ofPoint operator()(float x, float y) const { return {xx * x + yx * y + x0, xy * x + yy * y + y0, 0}; }
    Affine operator*(const Affine& inner) const;
    float scale() const;                                                           // of lengths, on average
    bool isUpright() const { return xy == 0 && yx == 0 && xx == yy && xx > 0; }    // moves and enlarges only
};

const Affine& currentMatrix();
bool isInWindow(const ofRectangle& target);    // whether anything drawn there shows
// Drawing units to the pixels of a place; in the current colour.
void batchQuad(const TexturePlace& place, const ofRectangle& target, const ofRectangle& source);
// A whole place, pixel for pixel, at a position in the window.
void batchPixels(const TexturePlace& place, float x, float y);

const Frame& getGatheredFrame();    // all that was drawn since beginFrame
int drawCallsOfLastFrame();
void answerAtOnce();       // the player moves or follows something: the next frame shows slight changes, too
void redrawNextFrame();    // what the window shows is lost
const WindowParts& getDrawnParts();    // by the last endFrame: what has changed; none for the same picture
void keepDrawing(bool stays);          // whether a drawing is still there at the next frame, or has to be made anew
