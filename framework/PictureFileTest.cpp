#include "framework/PictureFile.h"
#include "framework/TestPicture.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

using namespace std::string_literals;

namespace
{
std::string makeNumber(std::size_t number, int bytes)
{
    std::string text;
    while (--bytes >= 0)
        text += static_cast<char>(number >> 8 * bytes);
    return text;
}

std::string insert(std::string file, std::size_t at, const std::string& part)
{
    return file.insert(at, part);
}

// It appears bit by bit.
std::string makeJpeg(uint32_t color)
{
    FIBITMAP* const picture = FreeImage_Allocate(8, 8, 24);
    FreeImage_FillBackground(picture, &color);
    return writePicture(picture, FIF_JPEG, JPEG_PROGRESSIVE);
}

std::string makePartOfJpeg(char kind, const std::string& content)
{
    return "\xFF"s + kind + makeNumber(content.size() + 2, 2) + content;
}

// For the whole picture, as the first one is
std::string getFirstScan(const std::string& jpeg)
{
    const std::string tables = "\xFF\xC4";
    const std::size_t start = jpeg.find(tables);
    return jpeg.substr(start, jpeg.find(tables, jpeg.find("\xFF\xDA")) - start);
}

// A thousand times as long as in the file
std::string makeTextOfPng(const std::string& name)
{
    const auto bytes = [](std::string& text) { return reinterpret_cast<BYTE*>(text.data()); };
    std::string text(2'000'000, 'a'), packed(text.size(), '\0');
    packed.resize(FreeImage_ZLibCompress(bytes(packed), packed.size(), bytes(text), text.size()));
    std::string part = "zTXt" + name + "\0\0"s + packed;
    return makeNumber(part.size() - 4, 4) + part + makeNumber(FreeImage_ZLibCRC32(0, bytes(part), part.size()), 4);
}
}

TEST(PictureFile, notesOfCamerasAreLeftUnread)
{
    const std::string picture = makeJpeg(0x123456);
    const std::string note = makePartOfJpeg('\xE1', "Exif\0\0II*\0\x08\0\0\0"
                                                    "\x02\0"
                                                    "\x0F\x01\x02\0\x06\0\0\0\x26\0\0\0"    // the maker, a text below
                                                    "\x7C\x92\x07\0\x0E\0\0\0\x2C\0\0\0"    // his own list, below too
                                                    "\0\0\0\0"
                                                    "Canon\0"
                                                    "\x01\0"
                                                    "\x01\0\0\0\xFF\xFF\xFF\xFF\0\0\0\0"s);    // four billion values
    const std::string preview = "JFXX\0\x10"s + insert(picture, 2, note);
    for (const std::string& part : {note, makePartOfJpeg('\xE0', preview), makePartOfJpeg('\x02', note)})
        EXPECT_EQ(PictureFile(insert(picture, 2, part)).getPixels(), PictureFile(picture).getPixels());
}

TEST(PictureFile, aPictureThatIsPaintedOverAndOverIsNotWaitedFor)
{
    const std::string grey = makeJpeg(0x808080), scan = getFirstScan(grey);
    std::string scans;
    for (int i = 0; i < 5000; ++i)
        scans += scan;
    scans += getFirstScan(makeJpeg(0xFFFFFF));
    EXPECT_EQ(PictureFile(insert(grey, grey.size() - 2, scans)).getPixels(), PictureFile(grey).getPixels());
}

TEST(PictureFile, aSmallFileTakesLittleMemory)
{
    const auto countMegabytes = []
    {
        rusage usage;
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss / 1024;    // the most so far
    };
    std::string texts;
    for (int i = 1; i < 40; ++i)
        texts += makeTextOfPng(std::to_string(i));
    std::string large = makeJpeg(0);
    large.replace(large.find("\xFF\xC2") + 5, 4, makeNumber(16'000, 2) + makeNumber(16'000, 2));

    const long before = countMegabytes();
    EXPECT_TRUE(PictureFile(insert(makePicture(1, 1, {0}), 33, texts)));
    EXPECT_LT(countMegabytes() - before, 100);
    EXPECT_FALSE(PictureFile(large));
    EXPECT_LT(countMegabytes() - before, 100);
}
