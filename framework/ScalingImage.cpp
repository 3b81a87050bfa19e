#include "framework/ScalingImage.h"

#include "core/Device.h"
#include "framework/Batch.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <thread>

namespace
{
// The graphics card blends four neighbouring pixels, so a picture may shrink to half its size; below, a smaller copy
// takes over.
bool needsSmallerCopy(float magnification)
{
    return magnification < 0.55f;
}
}

ScalingImage::~ScalingImage()
{
    giveBackTextures();
}

void ScalingImage::giveBackTextures()
{
    for (const TexturePlace& place : places)
        TexturePages::instance().giveBack(place);
    places.clear();
}

bool ScalingImage::load(const std::string& fileBytes, bool keepPixels, bool halve)
{
    const PictureFile picture(fileBytes, halve);
    if (!picture)
        return false;

    original = {};
    giveBackTextures();
    pixelWidth = picture.getWidth();
    pixelHeight = picture.getHeight();
    bitsPerPixel = picture.getBitsPerPixel();
    shrinkScale = halve ? 2 : 1;
    scale = folderScale * shrinkScale;
    pixels = keepPixels ? picture.getPixels() : std::vector<uint8_t>();

    isCopy = !path.empty() && !halve && std::min(pixelWidth, pixelHeight) > 1 &&
             needsSmallerCopy(scale * ScreenMetrics::instance().fitScale);
    bitmap = isCopy ? picture.getHalvedBitmap() : picture.getBitmap();
    return true;
}

float ScalingImage::getWidth() const
{
    return pixelWidth * scale / ScreenMetrics::instance().contentScale;
}

float ScalingImage::getHeight() const
{
    return pixelHeight * scale / ScreenMetrics::instance().contentScale;
}

int ScalingImage::getPixelWidth() const
{
    return pixelWidth;
}

int ScalingImage::getPixelHeight() const
{
    return pixelHeight;
}

int ScalingImage::getBitsPerPixel() const
{
    return bitsPerPixel;
}

const uint8_t* ScalingImage::getPixels() const
{
    return pixels.empty() ? nullptr : pixels.data();
}

void ScalingImage::draw(float x, float y) const
{
    draw(x, y, getWidth(), getHeight());
}

void ScalingImage::draw(float x, float y, float width, float height) const
{
    drawSubsection({x, y, width, height}, {0, 0, getWidth(), getHeight()});
}

void ScalingImage::drawSubsection(const ofRectangle& destination, const ofRectangle& source) const
{
    if (pixelWidth == 0 || source.width == 0 || source.height == 0 || destination.width == 0 || destination.height == 0)
        return;

    const float contentScale = ScreenMetrics::instance().contentScale;
    const float pixelsPerUnit = contentScale / scale;
    const float enlarged =
        std::max(std::abs(destination.width / source.width), std::abs(destination.height / source.height));
    const TexturePlace place = getPlace(enlarged * scale * currentMatrix().scale());
    if (!place)
        return;

    const float across = pixelsPerUnit * place.width / pixelWidth, down = pixelsPerUnit * place.height / pixelHeight;
    batchQuad(place,
              {destination.x * contentScale, destination.y * contentScale, destination.width * contentScale,
               destination.height * contentScale},
              {source.x * across, source.y * down, source.width * across, source.height * down});
}

TexturePlace ScalingImage::getPlace(float magnification) const
{
    if (bitmap.width > 0)
        makeTextures(magnification);
    if (places.empty())
        return {};

    size_t copy = 0;
    for (; needsSmallerCopy(magnification) && copy + 1 < places.size(); magnification *= 2)
        ++copy;
    if (!places[copy])
        readOriginal();
    return places[copy] ? places[copy] : places[copy + 1];    // the copy is shown until the original is there
}

void ScalingImage::makeTextures(float magnification) const
{
    if (isCopy)
    {
        places.emplace_back();    // the picture's own
        magnification *= 2;
    }
    places.push_back(TexturePages::instance().add(bitmap));
    for (; needsSmallerCopy(magnification) && std::min(bitmap.width, bitmap.height) > 4; magnification *= 2)
    {
        bitmap = bitmap.halved();
        places.push_back(TexturePages::instance().add(bitmap));
    }
    bitmap = {};
}

// Decodes it beside the game.
void ScalingImage::readOriginal() const
{
    static std::atomic<bool> busy = false;    // one at a time: a picture takes much memory while it is decoded
    if (!original.valid() && !busy.exchange(true))
    {
        std::string file;
        Device::instance()->readFile(path, file);
        std::packaged_task<Bitmap()> decode(
            [file = std::move(file)]
            {
                const PictureFile picture(file);
                Bitmap bitmap = picture ? picture.getBitmap() : Bitmap();
                busy = false;
                return bitmap;
            });
        original = decode.get_future();
        std::thread(std::move(decode)).detach();    // nobody waits for it when the picture goes meanwhile
    }
    if (original.valid() && original.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
        if (const Bitmap decoded = original.get(); decoded.width > 0)
            places[0] = TexturePages::instance().add(decoded);
}

ImageRegion ImageRegion::fromImage(ScalingImage* image)
{
    return {image, image ? ofRectangle{0, 0, image->getWidth(), image->getHeight()} : ofRectangle{}};
}
