#pragma once

#include "framework/TexturePages.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct FT_FaceRec_;
struct hb_font_t;

// A font file and the letters drawn from it so far. All fonts of one file share it. Measures are parts of the font's
// size.
class FontFace
{
public:
    static std::shared_ptr<FontFace> open(std::shared_ptr<const std::string> fontFile);    // null for a broken file
    // Files with letters of further scripts, for names. Each is read when a text first needs it.
    static void setStandIns(std::vector<std::string> files);
    ~FontFace();
    FontFace(const FontFace&) = delete;

    struct Letter
    {
        unsigned glyph = 0;    // 0: the font lacks it
        float advance = 0;
        char32_t character = 0;
    };
    const Letter& getLetter(char32_t character);
    // Who has that letter in place of a font that lacks it; null: nobody.
    static FontFace* findStandIn(char32_t character);
    // A letter behind another.
    struct NextLetter
    {
        const Letter* letter = nullptr;
        float kerning = 0;
    };
    const NextLetter& getNextLetter(const Letter* previous, char32_t character);    // null: the first of a line

    // A letter of a text in its form and place there, as scripts need it whose letters join, stack or run leftwards.
    struct PlacedLetter
    {
        Letter letter;
        float right = 0, up = 0;    // of where the writing position is
    };
    std::vector<PlacedLetter> shape(std::string_view text);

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
    float measureKerning(const Letter& left, const Letter& right);
    Picture makePicture(unsigned glyph, float pixels, int shift);
    void dropOldSizes(int64_t now);

    std::shared_ptr<const std::string> file;
    FT_FaceRec_* face = nullptr;
    std::unordered_map<char32_t, Letter> letters;
    std::unordered_map<uint64_t, NextLetter> nextLetters;    // asked for so far
    std::map<float, Size> sizes;
    hb_font_t* shaper = nullptr;
};
