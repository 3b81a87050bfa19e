/*
 * Boils the alpha of a picture down to one bit per pixel, row after row, so that a tap can be
 * tested without the image.
 */
#include "hog/scene/HOGImageMask.h"

#include "framework/ScalingImage.h"

std::unique_ptr<HOGImageMask> HOGImageMask::fromImage(const ScalingImage* image)
{
    if (!image || !image->getPixels())
        return nullptr;
    return std::make_unique<HOGImageMask>(image->getPixelWidth(), image->getPixelHeight(), image->getBitsPerPixel(),
                                          image->getPixels());
}

HOGImageMask::HOGImageMask(int width, int height, int bitsPerPixel, const unsigned char* pixels)
    : width(width), height(height), bits(static_cast<size_t>(width) * height)
{
    const int bytes = bitsPerPixel / 8, alpha = 3;
    // Only 32-bit pixels are read for alpha; with another depth all bits stay clear and nothing is
    // hit.
    for (size_t i = 0; bytes == 4 && i < bits.size(); ++i)
        bits[i] = pixels[i * bytes + alpha] != 0;
}

bool HOGImageMask::hitTest(int x, int y) const
{
    // The range is tested before the lookup. With a width of 10, pixel (3, 2) is bit 23.
    return x >= 0 && y >= 0 && x < width && y < height && bits[x + static_cast<size_t>(y) * width];
}
