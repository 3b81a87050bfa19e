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
const FontFace::Letter& takeLetter(FontFace& face, std::string_view& text)
{
    const char32_t character = takeCharacter(text);
    const char next = character == 'f' && !text.empty() ? text[0] : ' ';
    const char32_t joined = next == 'i' ? U'\uFB01' : next == 'l' ? U'\uFB02' : 0;
    if (joined == 0 || face.getLetter(joined).glyph == 0)
        return face.getLetter(character);
    text.remove_prefix(1);
    return face.getLetter(joined);
}

// Calls draw(letter, x) for each letter of a line, with its distance from the start in parts of the font's size;
// returns the line's length. `position` ends behind the line.
template <class Draw> float walkLine(FontFace& face, const char*& position, const char* end, Draw draw)
{
    float x = 0;
    const FontFace::Letter* previous = nullptr;
    while (position != end)
    {
        std::string_view rest(position, end);
        const bool lineEnds = rest[0] == '\n';
        const FontFace::Letter& letter = takeLetter(face, rest);
        position = rest.data();
        if (lineEnds)
            break;
        if (letter.glyph == 0)
            continue;
        if (previous)
            x += face.getKerning(*previous, letter);
        draw(letter, x);
        x += letter.advance;
        previous = &letter;
    }
    return x;
}

std::string withoutMarkup(std::string text)
{
    for (size_t start = 0; (start = text.find("{{", start)) != std::string::npos;)
    {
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
    this->size = size > 0 ? size : loadedSize;
}

float ScalingFont::getSize() const
{
    return size;
}

float ScalingFont::getLineHeight() const
{
    return face ? face->lineHeight * size : size;
}

float ScalingFont::stringWidth(const std::string& text, bool skipMarkup) const
{
    if (!face)
        return 0;
    if (skipMarkup && text.find("{{") != std::string::npos)
        return stringWidth(withoutMarkup(text));

    float widest = 0;
    for (const char *position = text.data(), *end = position + text.size(); position != end;)
        widest = std::max(widest, walkLine(*face, position, end, [](const FontFace::Letter&, float) {}));
    return widest * size;
}

float ScalingFont::textHeight(const std::string& text) const
{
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
    if (!face || !(pixels > 0.5f))
        return;

    FontFace::Size& letters = face->getSize(pixels);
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
                     [&](const FontFace::Letter& letter, float offset)
                     {
                         const int quarters = std::lround((start.x + offset * pixels) * 4);
                         const FontFace::Picture& picture = letters.getPicture(letter.glyph, quarters & 3);
                         if (picture.place)
                             batchPixels(picture.place, (quarters >> 2) + picture.left, bottom + picture.top);
                     });
        }
        else
        {
            const float unit = drawn / letters.pixels;    // drawing units per pixel of a letter
            walkLine(*face, position, end,
                     [&](const FontFace::Letter& letter, float offset)
                     {
                         const FontFace::Picture& picture = letters.getPicture(letter.glyph, 0);
                         const auto& place = picture.place;
                         const ofRectangle source{0, 0, float(place.width), float(place.height)};
                         if (place)
                             batchQuad(place,
                                       {x * contentScale + offset * drawn + picture.left * unit,
                                        baseline + picture.top * unit, source.width * unit, source.height * unit},
                                       source);
                     });
        }
    }
}
