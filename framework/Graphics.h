#pragma once

#include "core/Geometry.h"

#include <cstdint>

class ScalingImage;

// Drawing is batched: everything is transformed here and appended to one array of quads, which goes to OpenGL at
// endFrame in as many calls as the texture or the clipping changes. Pictures and letters share texture pages
// (framework/TexturePages.h), so a screen of icons with labels is one call. The stacks have no depth limit.

// A frame begins black, with empty stacks, y down, a unit for each pixel, alpha blending and white.
void beginFrame(int windowWidth, int windowHeight);
void endFrame();

// Pictures, text and rectangles get the colour times the colour factor: the product of all that are pushed.
void ofSetColor(int r, int g, int b, int a = 255);    // each clamped to 0..255
void ofSetHexColor(uint32_t argb);
void ofPushColorFactor(int r, int g, int b, int a);    // each a part of 255, clamped to 0..1
void ofPushColorFactorHex(uint32_t argb);
void ofPopColorFactor();

void ofEnableAlphaBlending();
void ofEnableAdditiveBlending();    // adds light
int ofIsAlphaBlending();            // 1 alpha, 2 additive

void ofPushStyle();    // colour and blending
void ofPopStyle();

void ofPushMatrix();
void ofPopMatrix();
void ofTranslate(float x, float y, float z = 0);
void ofRotateZ(float degrees);    // clockwise on screen
void ofScale(float x, float y, float z = 1);
void ofMultMatrix(const ofMatrix4x4& matrix);

void ofRect(float x, float y, float width, float height);            // filled
void drawScaledRect(float x, float y, float width, float height);    // the same in design units

// For all that is not a rectangle: particles, skeletons, pies.
struct TexturedVertex
{
    float x = 0, y = 0;
    float u = 0, v = 0;    // 0 to 1 over the picture
    uint32_t color = 0xFFFFFFFF;
};
// Four corners for each quad, three for each triangle, in their colours times the colour factor. Without a picture they
// are plain.
void drawQuads(const ScalingImage* image, const TexturedVertex* corners, int count);
void drawTriangles(const ScalingImage* image, const TexturedVertex* corners, int count);

// Clipping to rectangles in window pixels, from the top left.
bool ofGetClipRect(ofRectangle& rect);    // whether clipping is on; its rectangle
void ofPushClipRect();                    // remembers the state, off included
void ofPopClipRect();                     // restores what the matching push remembered; off when none is left
void ofApplyScissor(const ofRectangle& pixels);
void ofPopScissor();    // clipping off; the stack stays
