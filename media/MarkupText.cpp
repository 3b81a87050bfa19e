/*
 * Breaks marked-up text into lines, turns it into coloured, placed runs and draws those.
 * fitMarkupText takes tags and break marks out, lets LineBreaker measure only what shows, then
 * puts the tags back between the new line breaks. layoutMarkupText wraps through it if asked, then
 * walks the text once with a stack of span colours and hands each stretch to RunWriter, which
 * aligns lines and block. Each of these functions sets up a FontSize before it measures or draws,
 * as widths and line heights depend on it.
 */
#include "media/MarkupText.h"

#include "framework/ColorTag.h"
#include "framework/FontSize.h"
#include "framework/Graphics.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr size_t longestText = 10'000;    // many times the game's longest; more than that comes from a broken server

// A text taken apart into what shows and what does not.
struct MarkedText
{
    struct Tag
    {
        size_t position;    // in `visible`
        std::string text;
    };
    std::string visible;
    std::vector<Tag> tags;
    std::vector<size_t> wordBreaks;    // in `visible`

    // Positions count the bytes shown so far: "a|b " followed by a tag and "c" gives visible "ab
    // c", a word break at 1 and a tag at 3. Both lists come out ascending, which cutWord's search
    // and the merging in fitMarkupText need.
    explicit MarkedText(const std::string& text)
    {
        for (size_t i = 0; i < text.size();)
        {
            if (const size_t length = readColorTag(text, i).length)
            {
                tags.push_back({visible.size(), text.substr(i, length)});
                i += length;
                continue;
            }
            if (text[i] == '|')
                wordBreaks.push_back(visible.size());
            else
                visible += text[i];
            ++i;
        }
    }
};

// Finds the lines of a text, as ranges of its visible characters.
class LineBreaker
{
public:
    struct Line
    {
        size_t begin, end;
    };

    LineBreaker(const MarkedText& marked, const ScalingFont& font, float width)
        : text(marked.visible), wordBreaks(marked.wordBreaks), font(font), width(width)
    {
        // With `<=`, an empty text or one that ends in a newline still gets its last, empty line.
        for (size_t begin = 0; begin <= text.size();)
        {
            const size_t end = std::min(text.find('\n', begin), text.size());
            breakParagraph(begin, end);
            begin = end + 1;
        }
    }

    std::vector<Line> lines;
    float widest = 0;

private:
    // Adds words while they fit; blanks at a break belong to neither line. "night  sky " at the
    // width of "night" gives the ranges 0 to 5 and 7 to 11.
    void breakParagraph(size_t begin, const size_t end)
    {
        size_t fitting = begin;    // the line reaches to here so far
        for (size_t word = begin; word < end; word = text.find_first_not_of(' ', fitting))
        {
            const size_t wordEnd = std::min(text.find(' ', word), end);
            if (word > begin && !fits(begin, wordEnd))
            {
                if (fitting > begin)
                    addLine(begin, fitting);
                begin = word;
            }
            // The last piece of a cut word stays open as the current line, so that the next words
            // can join it.
            while (!fits(begin, wordEnd))
            {
                const size_t cut = cutWord(begin, wordEnd);
                if (cut == wordEnd)
                    break;    // a single character, wider than the line
                addLine(begin, cut);
                begin = cut;
            }
            fitting = wordEnd;
        }
        // Blanks at the end of the paragraph stay if they fit and are dropped otherwise.
        addLine(begin, fits(begin, end) ? end : fitting);
    }

    // As much of a word as fits, at least one character.
    size_t cutWord(size_t begin, size_t end) const
    {
        // A marked break goes before a cut at any other place. For "thun|der|storm" as wide as
        // "thunder" the breaks are 4 and 7; both fit, so the cut is 7. upper_bound passes over a
        // break at `begin` itself, which would give an empty piece.
        size_t cut = begin;
        for (auto position = std::ranges::upper_bound(wordBreaks, begin);
             position != wordBreaks.end() && *position < end && fits(begin, *position); ++position)
            cut = *position;
        if (cut > begin)
            return cut;

        // The first character is taken unmeasured, so each cut moves forward however narrow the
        // line is.
        cut = nextCharacter(begin);
        for (size_t next = nextCharacter(cut); next < end && fits(begin, next); next = nextCharacter(next))
            cut = next;
        return std::min(cut, end);
    }

    // Passes over UTF-8 continuation bytes, so that a character is not split: the five letters of
    // "огнен" end at byte 10.
    size_t nextCharacter(size_t position) const
    {
        do
            ++position;
        while (position < text.size() && (text[position] & 0xC0) == 0x80);
        return position;
    }

    float measure(size_t begin, size_t end) const { return font.stringWidth(text.substr(begin, end - begin)); }
    bool fits(size_t begin, size_t end) const { return measure(begin, end) <= width; }

    void addLine(size_t begin, size_t end)
    {
        widest = std::max(widest, measure(begin, end));
        lines.push_back({begin, end});
    }

    const std::string& text;
    const std::vector<size_t>& wordBreaks;
    const ScalingFont& font;
    const float width;
};

// Where something stands that has `room` to spare: 1 at the start, 2 in the middle, else at the end.
float alignInRoom(float room, int alignment)
{
    // Negative room works too: at -10, centred content starts 5 before the area and sticks out
    // equally on both sides.
    return alignment == 1 ? 0 : alignment == 2 ? room / 2 : room;
}
}

std::string fitMarkupText(const std::string& text, ScalingFont* font, float width, int lineHeight, int* widest,
                          int* height)
{
    if (!font || width < 1)
        return text;

    const FontSize size(*font, lineHeight);
    // A text over the limit becomes empty, not shortened, and so measures one empty line.
    const MarkedText marked(text.size() <= longestText ? text : "");
    const LineBreaker breaker(marked, *font, width);

    std::string fitted;
    auto tag = marked.tags.begin();
    for (const auto& [begin, end] : breaker.lines)
    {
        // The text's own newlines lie outside the line ranges, so this one stands for them as well
        // as for new breaks.
        if (begin > 0)
            fitted += '\n';
        size_t position = begin;
        // A tag exactly at the end of a line goes before the line break. One that stood among
        // dropped blanks moves to the start of the next line.
        for (; tag != marked.tags.end() && tag->position <= end; ++tag)
        {
            const size_t before = std::max(position, tag->position);    // a tag may stand between the lines
            fitted.append(marked.visible, position, before - position).append(tag->text);
            position = before;
        }
        fitted.append(marked.visible, position, end - position);
    }
    // Tags behind dropped blanks at the very end still have to go out, or a span would lose its
    // closing tag.
    for (; tag != marked.tags.end(); ++tag)
        fitted += tag->text;

    // Rounded up, so that the text still fits into a place made by these measures.
    if (widest)
        *widest = static_cast<int>(std::ceil(breaker.widest));
    if (height)
        *height = static_cast<int>(std::ceil(breaker.lines.size() * font->getLineHeight()));
    return fitted;
}

namespace
{
// Puts pieces of text one behind the other, and lines one below the other.
class RunWriter
{
public:
    RunWriter(ScalingFont& font, const ofRectangle& area, int alignment, std::vector<TextRun>& runs)
        : font(font), area(area), alignment(alignment), runs(runs)
    {
    }

    void add(const std::string& text, size_t begin, size_t end, uint32_t color, bool fromMarkup)
    {
        if (begin == end)
            return;
        if (count == runs.size())
            runs.emplace_back();
        TextRun& run = runs[count++];
        run.text.assign(text, begin, end - begin);
        // Text that was not wrapped still has its break marks; they must go before the run is
        // measured.
        std::erase(run.text, '|');
        run.x = x;
        run.y = y;
        run.fromMarkup = fromMarkup;
        run.color = color;
        x += font.stringWidth(run.text);
    }

    void endLine()
    {
        // The width of a line is known only now, so its runs were placed from 0 and shift
        // together: 100 wide, centred in an area 300 wide at 100, they move by 200.
        for (; lineStart < count; ++lineStart)
            runs[lineStart].x += area.x + alignInRoom(area.width - x, alignment & 0xF);
        x = 0;
        y += font.getLineHeight();
    }

    void finish()
    {
        endLine();
        runs.resize(count);
        // After the last endLine `y` is the height of the whole block, so this cannot be done line
        // by line.
        const float top = area.y + alignInRoom(area.height - y, alignment >> 4 & 0xF);
        const bool wholeUnits = alignment & 0x200;
        for (TextRun& run : runs)
        {
            run.y += top;
            if (wholeUnits)
            {
                run.x = std::floor(run.x);
                run.y = std::floor(run.y);
            }
        }
    }

private:
    ScalingFont& font;
    const ofRectangle& area;
    const int alignment;
    std::vector<TextRun>& runs;    // those of the last time are used again
    size_t count = 0, lineStart = 0;
    float x = 0, y = 0;
};
}

void layoutMarkupText(ScalingFont* font, const ofRectangle& area, std::vector<TextRun>& runs, const std::string& text,
                      bool wrap, uint32_t color, int lineHeight, int alignment)
{
    if (!font)
        return runs.clear();
    // Tags survive the wrapping, so the second pass carries a span's colour across a line break.
    if (wrap)
        return layoutMarkupText(font, area, runs, fitMarkupText(text, font, area.width, lineHeight), false, color,
                                lineHeight, alignment);

    const FontSize size(*font, lineHeight);
    RunWriter writer(*font, area, alignment, runs);
    std::vector<uint32_t> spanColors;
    size_t begin = 0;
    const auto write = [&](size_t end)
    { writer.add(text, begin, end, spanColors.empty() ? color : spanColors.back(), !spanColors.empty()); };

    for (size_t i = 0; i < text.size();)
    {
        const ColorTag tag = readColorTag(text, i);
        if (tag.length == 0 && text[i] != '\n')
        {
            ++i;
            continue;
        }
        // Has to come before the stack changes: the stretch up to here still has the old colour.
        write(i);
        if (text[i] == '\n')
            writer.endLine();
        else if (tag.color)
            spanColors.push_back(*tag.color);
        else if (!spanColors.empty())
            spanColors.pop_back();
        // A newline has tag length 0 but is one character to pass.
        begin = i += std::max<size_t>(tag.length, 1);
    }
    write(text.size());
    writer.finish();
}

void drawMarkupRuns(int lineHeight, ScalingFont* font, uint32_t color, const std::vector<TextRun>& runs)
{
    if (!font || runs.empty())
        return;

    // Needs the line height used for the layout, since the runs' places come from widths at that
    // size.
    const FontSize size(*font, lineHeight);
    for (const TextRun& run : runs)
    {
        // Unmarked runs ignore the colour they were laid out with, so kept runs can change colour
        // without a new layout.
        ofSetHexColor(run.fromMarkup ? run.color : color);
        font->drawString(run.text, run.x, run.y);
    }
}
