#include "framework/ScalingFont.h"

#include "core/Utf8.h"
#include "framework/Batch.h"
#include "framework/ColorTag.h"
#include "framework/FontFace.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <cmath>

namespace
{
// "fi" and "fl" are one picture each where the font has it: by themselves the two letters would stand too far apart.
char32_t takeLetter(FontFace& face, std::string_view& text)
{
    const char32_t character = takeCharacter(text);
    // Only a look ahead: the second letter stays in the text until the font proves to have the
    // joined one.
    const char next = character == 'f' && !text.empty() ? text[0] : ' ';
    const char32_t joined = next == 'i' ? U'\uFB01' : next == 'l' ? U'\uFB02' : 0;
    if (joined == 0 || face.getLetter(joined).glyph == 0)
        return character;
    // i and l take one byte each in UTF-8, so one byte is the whole letter.
    text.remove_prefix(1);
    return joined;
}

// How much of a text's start only the stand-in can write, with the spaces between its words.
size_t getForeignLength(FontFace& face, FontFace& standIn, std::string_view text)
{
    size_t length = 0;
    for (std::string_view rest = text; !rest.empty();)
    {
        const char32_t character = takeCharacter(rest);
        const bool isForeign = face.getLetter(character).glyph == 0;
        if (standIn.getLetter(character).glyph == 0 || (!isForeign && character != ' '))
            break;
        // Moves on at foreign letters only, so a space counts once another foreign letter follows
        // it. Two foreign letters of three bytes with a space between them, then a space and an x,
        // give 3 + 1 + 3 = 7; the second space is left to the font itself.
        if (isForeign)
            length = text.size() - rest.size();
    }
    return length;
}

// Calls draw(face, letter, x, up) for each letter of a line, with its distance from the start and from the baseline in
// parts of the font's size; returns the line's length. `position` ends behind the line.
template <class Draw> float walkLine(FontFace& face, const char*& position, const char* end, Draw draw)
{
    float x = 0;
    const FontFace::Letter* previous = nullptr;
    while (position != end)
    {
        const std::string_view line(position, end);
        std::string_view rest = line, foreign = line;
        const auto& [letter, kerning] = face.getNextLetter(previous, takeLetter(face, rest));
        // Moved on before the test for a newline, so the newline is used up and the next call
        // starts behind it. It also carries the loop past a letter that neither font has.
        position = rest.data();
        if (line[0] == '\n')
            break;
        if (letter->glyph != 0)
        {
            x += kerning;
            draw(face, *letter, x, 0.0f);
            x += letter->advance;
            previous = letter;
        }
        else if (FontFace* const standIn = FontFace::findStandIn(takeCharacter(foreign)))
        {
            foreign = line.substr(0, getForeignLength(face, *standIn, line));
            for (const auto& [shaped, right, up] : standIn->shape(foreign))
            {
                draw(*standIn, shaped, x + right, up);
                x += shaped.advance;
            }
            // The run has to hold at least its first letter, or the loop would stand still here.
            position = foreign.data() + foreign.size();
            // Kerning belongs to one font, so the next letter starts without a neighbour.
            previous = nullptr;
        }
    }
    return x;
}

std::string withoutMarkup(std::string text)
{
    for (size_t start = 0; (start = text.find("{{", start)) != std::string::npos;)
    {
        // After an erase the search goes on at the same index, where the rest of the text has
        // moved to. Otherwise it goes one further, so that "{{{" is tried again from its second
        // brace.
        if (const size_t length = readColorTag(text, start).length)
            text.erase(start, length);
        else
            ++start;
    }
    return text;
}
}

bool ScalingFont::load(std::shared_ptr<const std::string> fontFile, float size)
{
    std::shared_ptr<FontFace> opened = FontFace::open(std::move(fontFile));
    if (!opened)
        return false;
    face = std::move(opened);
    loadedSize = this->size = size;
    return true;
}

void ScalingFont::setSize(float size)
{
    // A negative size also brings back the loaded one.
    this->size = size > 0 ? size : loadedSize;
}

float ScalingFont::getSize() const
{
    return size;
}

float ScalingFont::getLineHeight() const
{
    // Without a font a line is as high as the size, so textHeight still gives a usable result.
    return face ? face->lineHeight * size : size;
}

bool ScalingFont::hasLetter(char32_t character) const
{
    return face && (face->getLetter(character).glyph != 0 || FontFace::findStandIn(character));
}

float ScalingFont::stringWidth(const std::string& text, bool skipMarkup) const
{
    if (!face)
        return 0;
    // The second call leaves skipMarkup at false, so it goes no deeper.
    if (skipMarkup && text.find("{{") != std::string::npos)
        return stringWidth(withoutMarkup(text));

    float widest = 0;
    // walkLine moves `position` behind each line through its reference. An empty text never enters
    // the loop and measures 0.
    for (const char *position = text.data(), *end = position + text.size(); position != end;)
        widest =
            std::max(widest, walkLine(*face, position, end, [](FontFace&, const FontFace::Letter&, float, float) {}));
    return widest * size;
}

float ScalingFont::textHeight(const std::string& text) const
{
    // An empty text is one line high, and "a\n" two: the empty line after the newline counts.
    return (std::count(text.begin(), text.end(), '\n') + 1) * getLineHeight();
}

ofRectangle ScalingFont::getStringBoundingBox(const std::string& text, float x, float y) const
{
    return {x, y, stringWidth(text), textHeight(text)};
}

void ScalingFont::drawString(const std::string& text, float x, float y)
{
    const float contentScale = ScreenMetrics::instance().contentScale;
    const Affine& matrix = currentMatrix();
    const float drawn = size * contentScale;        // drawing units per em
    const float pixels = drawn * matrix.scale();    // window pixels per em
    // The negated comparison turns away NaN as well, which a plain <= would let through.
    if (!face || !(pixels > 0.5f))
        return;

    FontFace::Size& ownLetters = face->getSize(pixels);
    const auto getLetters = [&](FontFace& owner) -> FontFace::Size&
    { return &owner == face.get() ? ownLetters : owner.getSize(pixels); };
    // y is the top of the line and the baseline lies an ascender below: with y 100, 20 units per
    // em and an ascender of 0.8 it is at 116.
    float baseline = y * contentScale + face->ascender * drawn;
    for (const char *position = text.data(), *end = position + text.size(); position != end;
         baseline += face->lineHeight * drawn)
    {
        if (matrix.isUpright())
        {
            // Pixel for pixel, so that letters are crisp in a window of any size.
            const ofPoint start = matrix(x * contentScale, baseline);
            const float bottom = std::round(start.y);
            walkLine(*face, position, end,
                     [&](FontFace& owner, const FontFace::Letter& letter, float offset, float up)
                     {
                         // Positions go in quarters of a pixel, with a picture of the letter for
                         // each quarter. At 20.6 pixels this gives 82: 82 >> 2 is column 20 and 82
                         // & 3 picks the picture shifted by two quarters. Left of zero it holds
                         // too: -1 is column -1 and three quarters.
                         const int quarters = std::lround((start.x + offset * pixels) * 4);
                         const FontFace::Picture& picture = getLetters(owner).getPicture(letter.glyph, quarters & 3);
                         if (picture.place)
                             batchPixels(picture.place, (quarters >> 2) + picture.left,
                                         bottom + picture.top - std::round(up * pixels));
                     });
        }
        else
        {
            // Here positions stay in drawing units, not window pixels as above. Letters made at 40
            // pixels for 20 drawing units give 0.5 units for each of their pixels.
            const float unit = drawn / ownLetters.pixels;    // drawing units per pixel of a letter
            walkLine(*face, position, end,
                     [&](FontFace& owner, const FontFace::Letter& letter, float offset, float up)
                     {
                         const FontFace::Picture& picture = getLetters(owner).getPicture(letter.glyph, 0);
                         const auto& place = picture.place;
                         const ofRectangle source{0, 0, float(place.width), float(place.height)};
                         if (place)
                             batchQuad(place,
                                       {x * contentScale + offset * drawn + picture.left * unit,
                                        baseline + picture.top * unit - up * drawn, source.width * unit,
                                        source.height * unit},
                                       source);
                     });
        }
    }
}
