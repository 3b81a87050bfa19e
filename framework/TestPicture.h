/*
 * Makes picture files in memory for tests: makePicture turns raw pixels into a FreeImage bitmap,
 * and writePicture saves that and returns the bytes. writePicture also unloads the bitmap it is
 * given, so a caller must not use it afterwards.
 */
#pragma once

#include <FreeImage.h>
#include <cstdint>
#include <string>
#include <vector>

inline std::string writePicture(FIBITMAP* picture, FREE_IMAGE_FORMAT format, int flags)
{
    FIMEMORY* const file = FreeImage_OpenMemory();
    FreeImage_SaveToMemory(format, picture, file, flags);
    BYTE* bytes = nullptr;
    DWORD size = 0;
    FreeImage_AcquireMemory(file, &bytes, &size);
    // The bytes belong to the memory file, so they are copied before it closes.
    std::string copy(reinterpret_cast<const char*>(bytes), size);
    FreeImage_CloseMemory(file);
    FreeImage_Unload(picture);
    return copy;
}

// A PNG file for tests; colours are 0xAARRGGBB, from the top.
inline std::string makePicture(int columns, int rows, std::vector<uint32_t> colors)
{
    return writePicture(FreeImage_ConvertFromRawBits(reinterpret_cast<BYTE*>(colors.data()), columns, rows, columns * 4,
                                                     32, FI_RGBA_RED_MASK, FI_RGBA_GREEN_MASK, FI_RGBA_BLUE_MASK, TRUE),
                        FIF_PNG, PNG_Z_BEST_SPEED);
}
