#pragma once

#include "framework/TexturePages.h"

#include <memory>
#include <string>
#include <vector>

struct FIBITMAP;

bool isPicture(const std::string& fileBytes);    // by its first bytes: PNG or JPEG, and not an error page

// A decoded picture: PNG or JPEG.
class PictureFile
{
public:
    explicit PictureFile(const std::string& fileBytes, bool halve = false);
    explicit operator bool() const { return picture != nullptr; }
    int getWidth() const;
    int getHeight() const;
    int getBitsPerPixel() const;    // 24, or 32 with alpha

    std::vector<uint8_t> getPixels() const;    // rows from the top, R G B (A)
    Bitmap getBitmap() const;
    Bitmap getHalvedBitmap() const;

private:
    void convertRow(int y, uint32_t* to) const;

    std::shared_ptr<FIBITMAP> picture;
};
