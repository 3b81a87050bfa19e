#pragma once

#include <FreeImage.h>
#include <cstdint>
#include <string>
#include <vector>

// A PNG file for tests; colours are 0xAARRGGBB, from the top.
inline std::string makePicture(int columns, int rows, std::vector<uint32_t> colors)
{
    FIBITMAP* const picture =
        FreeImage_ConvertFromRawBits(reinterpret_cast<BYTE*>(colors.data()), columns, rows, columns * 4, 32,
                                     FI_RGBA_RED_MASK, FI_RGBA_GREEN_MASK, FI_RGBA_BLUE_MASK, TRUE);
    FIMEMORY* const file = FreeImage_OpenMemory();
    FreeImage_SaveToMemory(FIF_PNG, picture, file, PNG_Z_BEST_SPEED);
    BYTE* bytes = nullptr;
    DWORD size = 0;
    FreeImage_AcquireMemory(file, &bytes, &size);
    std::string copy(reinterpret_cast<const char*>(bytes), size);
    FreeImage_CloseMemory(file);
    FreeImage_Unload(picture);
    return copy;
}
