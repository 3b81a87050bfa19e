#pragma once

#include <memory>
#include <vector>

class ScalingImage;

// Where a thing can be tapped.
class IHOGMask
{
public:
    virtual ~IHOGMask() = default;
    virtual bool hitTest(int x, int y) const = 0;
};

// Wherever a picture isn't wholly transparent; a bit for each pixel.
class HOGImageMask : public IHOGMask
{
public:
    static std::unique_ptr<HOGImageMask> fromImage(const ScalingImage* image);    // null without pixels
    HOGImageMask(int width, int height, int bitsPerPixel, const unsigned char* pixels);
    bool hitTest(int x, int y) const override;

private:
    int width, height;
    std::vector<bool> bits;
};
