#pragma once

#include "framework/PairKerning.h"
#include "framework/TexturePages.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

struct FT_FaceRec_;

// A font file and the letters drawn from it so far. All fonts of one file share it. Measures are parts of the font's
// size.
class FontFace
{
public:
    static std::shared_ptr<FontFace> open(std::shared_ptr<const std::string> fontFile);    // null for a broken file
    ~FontFace();
    FontFace(const FontFace&) = delete;

    struct Letter
    {
        unsigned glyph = 0;    // 0: the font lacks it
        float advance = 0;
    };
    const Letter& getLetter(char32_t character);
    float getKerning(const Letter& left, const Letter& right);

    // A letter's picture, and where it goes as seen from the writing position, in window pixels.
    struct Picture
    {
        TexturePlace place;
        int left = 0, top = 0;
    };
    // The pictures of one size.
    class Size
    {
    public:
        // `shift`: quarters of a pixel by which the writing position lies right of a whole one.
        const Picture& getPicture(unsigned glyph, int shift);
        float pixels = 0;    // per em, a little off the size that was asked for

    private:
        friend class FontFace;
        FontFace* face = nullptr;
        int64_t lastUse = 0;
        std::unordered_map<unsigned, Picture> pictures;
    };
    Size& getSize(float pixels);

    float ascender = 0, lineHeight = 0;

private:
    FontFace() = default;
    void loadKerning();
    Picture makePicture(unsigned glyph, float pixels, int shift);
    void dropOldSizes(int64_t now);

    std::shared_ptr<const std::string> file;
    FT_FaceRec_* face = nullptr;
    std::unordered_map<char32_t, Letter> letters;
    PairKerning pairKerning;
    std::unordered_map<uint64_t, float> kernings;    // asked for so far
    std::map<float, Size> sizes;
};
