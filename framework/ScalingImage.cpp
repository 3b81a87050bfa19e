/*
 * Keeps a picture as textures of halving sizes and picks one for each drawing by how many window
 * pixels fall on a pixel of the picture. load only fills `bitmap`; the first drawing in sight
 * turns it into textures and empties it. A picture that will be shown small keeps just its copies,
 * and readOriginal fetches the full size in the background when a drawing asks for it.
 * forgetUnseenOriginals gives that back after a second without use, going by the list `complete`,
 * which completeLock guards.
 */
#include "framework/ScalingImage.h"

#include "core/Device.h"
#include "core/MainThread.h"
#include "framework/Batch.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <memory>
#include <mutex>
#include <utility>

namespace
{
using Clock = std::chrono::steady_clock;

// Pictures of which both the copies and the original are there.
std::mutex completeLock;
// Bare pointers, so a picture must take itself out before it goes or its places are cleared;
// giveBackTextures does both in that order.
std::vector<const ScalingImage*> complete;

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
    {
        const std::lock_guard guard(completeLock);
        std::erase(complete, this);
    }
    // The first place is empty while the original is not there; giveBack passes over it.
    for (const TexturePlace& place : places)
        TexturePages::instance().giveBack(place);
    places.clear();
}

bool ScalingImage::load(const std::string& fileBytes, bool keepPixels, bool halve)
{
    const PictureFile picture(fileBytes, halve);
    // Nothing has changed yet, so a file that cannot be decoded leaves the old picture in place.
    if (!picture)
        return false;

    // A decoding still under way for the old file must not end up among the new picture's places.
    // Dropping the future does not wait for it.
    original = {};
    giveBackTextures();
    pixelWidth = picture.getWidth();
    pixelHeight = picture.getHeight();
    bitsPerPixel = picture.getBitsPerPixel();
    shrinkScale = halve ? 2 : 1;
    scale = folderScale * shrinkScale;
    pixels = keepPixels ? picture.getPixels() : std::vector<uint8_t>();

    // Keeping only a copy needs a path to read the original from again, and sides that can be
    // halved. With scale 1 and a fitScale of 0.5 the copy is enough, as 0.5 is below 0.55.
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

size_t ScalingImage::getMemory() const
{
    // Four bytes a pixel: 100 x 100 takes 40000, and its copy of half the width and height a
    // quarter of that, 10000.
    const size_t texture = sizeof(uint32_t) * pixelWidth * pixelHeight;
    return pixels.size() + (isCopy ? texture / 4 : texture);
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
    // A source side of zero would be divided by below. Negative sides pass, as they mirror.
    if (pixelWidth == 0 || source.width == 0 || source.height == 0 || destination.width == 0 || destination.height == 0)
        return;

    const float contentScale = ScreenMetrics::instance().contentScale;
    const ofRectangle target = {destination.x * contentScale, destination.y * contentScale,
                                destination.width * contentScale, destination.height * contentScale};
    if (bitmap.width == 0 && !isInWindow(target))    // what comes into sight later has its textures by then
        return;

    const float pixelsPerUnit = contentScale / scale;
    const float enlarged =
        std::max(std::abs(destination.width / source.width), std::abs(destination.height / source.height));
    // Window pixels to one of the picture's: at its own size, with scale 2 and a matrix that
    // shrinks to a quarter, 1 x 2 x 0.25 = 0.5, which calls for the half-size copy.
    const TexturePlace place = getPlace(enlarged * scale * currentMatrix().scale());
    if (!place)
        return;

    // From design units to the picture's pixels, then to those of the chosen copy: pixel 40 of 200
    // is pixel 20 in a copy 100 wide.
    const float across = pixelsPerUnit * place.width / pixelWidth, down = pixelsPerUnit * place.height / pixelHeight;
    batchQuad(place, target, {source.x * across, source.y * down, source.width * across, source.height * down});
}

TexturePlace ScalingImage::getPlace(float magnification) const
{
    if (bitmap.width > 0)
        makeTextures(magnification);
    if (places.empty())
        return {};

    size_t copy = 0;
    // Each step to a smaller copy doubles what is left to shrink: 0.2 becomes 0.4 and then 0.8, so
    // copy 2 serves. If there are fewer copies, the smallest does.
    for (; needsSmallerCopy(magnification) && copy + 1 < places.size(); magnification *= 2)
        ++copy;
    if (!places[copy])
        readOriginal();
    // Noted even while the original is still on its way, so that it is not given back as soon as
    // it arrives.
    if (copy == 0 && isCopy)
        seenClose = Clock::now();
    return places[copy] ? places[copy] : places[copy + 1];    // the copy is shown until the original is there
}

void ScalingImage::makeTextures(float magnification) const
{
    if (isCopy)
    {
        // Holds index 0 free, so that an index stays the number of halvings; the bitmap at hand is
        // already the first.
        places.emplace_back();    // the picture's own
        magnification *= 2;
    }
    places.push_back(TexturePages::instance().add(bitmap));
    // Makes as many copies as this first drawing needs; no more are added later.
    for (; needsSmallerCopy(magnification) && std::min(bitmap.width, bitmap.height) > 4; magnification *= 2)
    {
        bitmap = bitmap.halved();
        places.push_back(TexturePages::instance().add(bitmap));
    }
    // An empty bitmap is the sign for getPlace and drawSubsection that the textures are made.
    bitmap = {};
}

// Decodes it beside the game.
void ScalingImage::readOriginal() const
{
    // Large ones one at a time: a picture takes much memory while it is decoded.
    constexpr int pixelsAtOnce = 1 << 17;
    static std::atomic<int> pixelsInWork = 0;
    const int size = pixelWidth * pixelHeight;
    // One decoding at a time for each picture. Two of 256 x 256 fit into the limit together; a
    // picture above the limit waits until nothing else is in work. Whoever is turned away asks
    // again at the next drawing.
    if (!original.valid() && (pixelsInWork == 0 || pixelsInWork + size <= pixelsAtOnce))
    {
        pixelsInWork += size;
        std::string file;
        Device::instance()->readFile(path, file);
        // Shared, because a packaged_task cannot be copied and both the background call and the
        // fallback below need it.
        const auto decode = std::make_shared<std::packaged_task<Bitmap()>>(
            [file = std::move(file), size]
            {
                const PictureFile picture(file);
                Bitmap bitmap = picture ? picture.getBitmap() : Bitmap();
                pixelsInWork -= size;
                return bitmap;
            });
        original = decode->get_future();
        // If it is not taken, it runs here, so that the future gets ready and pixelsInWork goes
        // down again.
        if (!runInBackground([decode] { (*decode)(); }))
            (*decode)();
    }
    // Waiting for zero seconds only asks, so drawing does not stop for the decoder.
    if (!original.valid() || original.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
        return;
    // get() empties the future, which lets the original be read anew after it was given back.
    if (const Bitmap decoded = original.get(); decoded.width > 0)
    {
        places[0] = TexturePages::instance().add(decoded);
        const std::lock_guard guard(completeLock);
        complete.push_back(this);
    }
}

void ScalingImage::forgetUnseenOriginals()
{
    constexpr std::chrono::seconds patience(1);
    const std::lock_guard guard(completeLock);
    if (complete.empty())
        return;
    const auto now = Clock::now();
    std::erase_if(complete,
                  [&](const ScalingImage* image)
                  {
                      if (now - image->seenClose < patience)
                          return false;
                      // The emptied place makes getPlace call readOriginal again when it is next
                      // needed. giveBack takes its own lock inside completeLock, so the two must
                      // not be taken the other way round elsewhere.
                      TexturePages::instance().giveBack(std::exchange(image->places[0], {}));
                      return true;
                  });
}

ImageRegion ImageRegion::fromImage(ScalingImage* image)
{
    // Measured now: a later change of the image's scale does not reach the region.
    return {image, image ? ofRectangle{0, 0, image->getWidth(), image->getHeight()} : ofRectangle{}};
}
