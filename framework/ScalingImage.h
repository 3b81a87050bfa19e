#pragma once

#include "core/Geometry.h"
#include "framework/PictureFile.h"

#include <chrono>
#include <cstdint>
#include <future>
#include <string>
#include <vector>

// A picture. It measures and draws in design units; its texture is made at the first drawing.
class ScalingImage
{
public:
    ScalingImage() = default;
    ScalingImage(const ScalingImage&) = delete;
    ScalingImage& operator=(const ScalingImage&) = delete;
    ~ScalingImage();    // any thread

    // A PNG or JPEG file, as 24 or 32 bits; any thread.
    bool load(const std::string& fileBytes, bool keepPixels = false, bool halve = false);

    float scale = 1;          // size = pixels x scale / content scale. After loading folderScale x shrinkScale
    float folderScale = 1;    // of the resolution folder it came from
    float shrinkScale = 1;    // 2 when its pixels were halved on loading
    std::string path;         // a data file to read it from again; without one all its pixels stay in memory

    float getWidth() const;
    float getHeight() const;
    int getPixelWidth() const;
    int getPixelHeight() const;
    int getBitsPerPixel() const;
    const uint8_t* getPixels() const;    // rows from the top, R G B (A); null unless kept
    size_t getMemory() const;            // bytes, with the textures that it has at its own size

    void draw(float x, float y) const;    // at its own size
    void draw(float x, float y, float width, float height) const;
    // A part of it; a negative source size mirrors.
    void drawSubsection(const ofRectangle& destination, const ofRectangle& source) const;

    // Where the texture lies that serves for drawing with so many window pixels to one of the picture's.
    TexturePlace getPlace(float magnification) const;

    static void forgetUnseenOriginals();    // after each frame

private:
    void makeTextures(float magnification) const;
    void readOriginal() const;
    void giveBackTextures();

    int pixelWidth = 0, pixelHeight = 0, bitsPerPixel = 0;
    std::vector<uint8_t> pixels;
    mutable Bitmap bitmap;    // until its texture is made

    // The picture, half the size, a quarter... Most pictures are drawn for larger windows than the usual one: of those
    // only the copies are kept, and the original while somebody looks closer.
    mutable std::vector<TexturePlace> places;
    bool isCopy = false;    // the bitmap, of half the size
    mutable std::future<Bitmap> original;
    mutable std::chrono::steady_clock::time_point seenClose;    // the original, the last time
};

// A rectangle of a picture, in design units.
struct ImageRegion
{
    ScalingImage* image = nullptr;    // not owned
    ofRectangle rect;
    static ImageRegion fromImage(ScalingImage* image);
};
