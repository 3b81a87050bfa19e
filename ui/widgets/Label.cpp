/*
 * Wraps a text or the translation of a key, fits the widget to it and draws it. The work is kept
 * in two stages: formatText fills displayText and textSize, and drawContent turns them into runs;
 * forgetFormat drops both stages. During layout the text is wrapped to the width there is, and
 * fitToChildren takes a missing width or height from the result. fittedWidth and fittedHeight
 * remember what came from a text, so that the next text can give it up again.
 */
#include "ui/widgets/Label.h"

#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "media/FontManager.h"
#include "ui/Alignment.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <string_view>

Label::Label(const std::string& name) : Widget(name), alignment(AlignWhole) {}

void Label::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);

    noFormat = getXmlAttributeInt(element, "no_format") == 1;
    setFont(getXmlAttribute(element, "font", fontName));
    if (const int height = getXmlAttributeInt(element, "lineHeight", lineHeight); height != lineHeight)
    {
        lineHeight = height;
        markLayoutDirty();
    }
    if (const std::string align = getXmlAttribute(element, "align"); !align.empty())
    {
        alignment = parseAlignment(align);
        markLayoutDirty();
    }
    // An attribute that is there but empty still sets the text; without one, a text set before
    // stays.
    if (element && element->Attribute("text"))
        setText(true, unescapeLineBreaks(getXmlAttribute(element, "text")));
    emptyIfMissing = getXmlAttributeInt(element, "empty") == 1;
}

// Text and look

void Label::setText(bool isKey, const std::string& newText)
{
    if (isKey == textIsKey && newText == text)
        return;
    textIsKey = isKey;
    text = newText;
    forgetFormat();
    forgetFittedSize();
}

void Label::forgetFittedSize()
{
    // A width equal to fittedWidth counts as that of the former text and goes back to 0, so that
    // the next fit measures the new one. With any other width only the height can be fitted, and
    // fitToChildren resets that itself.
    if (getRect().width == fittedWidth)
        setRect({getRect().x, getRect().y, 0, originalRect.height});
    markLayoutDirty();
}

void Label::setFont(const std::string& name)
{
    if (name == fontName)
        return;
    fontName = name;
    forgetFormat();
    markLayoutDirty();
}

ScalingFont* Label::getFont() const
{
    const FontManager* fonts = getFontManager();
    return fonts ? fonts->getFont(fontName) : nullptr;
}

uint32_t Label::getTextColor() const
{
    return textColor;
}

void Label::setColor(uint32_t argb)
{
    textColor = argb;
}

uint32_t Label::getDrawColor() const
{
    const uint32_t color = getTextColor();
    if (getAlpha() == 1)
        return color;
    // Only the top byte is scaled: 0xFFFF0000 at a widget alpha of 0.5 becomes 0x7FFF0000, as
    // 127.5 is cut to 127.
    const uint32_t alpha = (color >> 24) / 255.0f * getAlpha() * 255;
    return alpha << 24 | (color & 0xFFFFFF);
}

// Format

void Label::forgetFormat()
{
    isFormatted = false;
    isPlaced = false;
    displayText.clear();
    textSize = {};
}

namespace
{
struct FittedText
{
    FittedText(const std::string& source, ScalingFont* font, float width, int lineHeight)
        : text(fitMarkupText(source, font, width, lineHeight, &widest, &height))
    {
    }
    // Breaks become spaces, so two wrappings of the same words compare equal unless a break fell
    // inside a word.
    std::string joined() const
    {
        std::string line = text;
        std::ranges::replace(line, '\n', ' ');
        return line;
    }
    bool endsInALoneWord() const
    {
        const size_t lastLine = text.find_last_of('\n');
        return lastLine != std::string::npos && text.find(' ', lastLine) == std::string::npos;
    }

    // These two have to be declared before text: its initializer writes into them, and if they
    // came later their own "= 0" would wipe the results.
    int widest = 0, height = 0;
    std::string text;
};

// No word stands alone at the end when the lines above can be shorter without another one.
FittedText fitEvenly(const std::string& source, ScalingFont* font, float width, int lineHeight)
{
    FittedText best(source, font, width, lineHeight);
    // Halves the range between a width taken as too narrow and one that works. From 200 it tries
    // 150; if that keeps the height and the words, 125 is next, otherwise 175. It ends after five
    // tries, or once the last line has more than one word.
    float tooNarrow = width / 2;
    for (int step = 0; step < 5 && best.endsInALoneWord(); ++step)
    {
        const float middle = (tooNarrow + width) / 2;
        FittedText tried(source, font, middle, lineHeight);
        if (tried.height == best.height && tried.joined() == best.joined())    // else it cut a word
        {
            best = std::move(tried);
            width = middle;
        }
        else
            tooNarrow = middle;
    }
    return best;
}

// The same, and in a short text a sentence begins a line of its own when that takes no more of them.
FittedText fitSentences(const std::string& source, ScalingFont* font, float width, int lineHeight)
{
    const auto countBreaks = [](const FittedText& fitted) { return std::ranges::count(fitted.text, '\n'); };
    FittedText whole = fitEvenly(source, font, width, lineHeight);
    // A single line needs no break, and a text of five lines or more is left as it is.
    if (countBreaks(whole) == 0 || countBreaks(whole) > 3)
        return whole;

    // Goes from the last space to the first, so the latest sentence end that fits is used.
    // Stopping at 0 keeps source[space - 1] inside the text.
    for (size_t space = source.rfind(' '); space != std::string::npos && space > 0;
         space = source.rfind(' ', space - 1))
    {
        if (std::string_view(".!?:").find(source[space - 1]) == std::string_view::npos)
            continue;
        const FittedText before = fitEvenly(source.substr(0, space), font, width, lineHeight);
        const FittedText after = fitEvenly(source.substr(space + 1), font, width, lineHeight);
        // The 1 is the break between the two parts. When the whole has one break, each part must
        // fit in a single line: 0 + 1 + 0.
        if (countBreaks(before) + 1 + countBreaks(after) > countBreaks(whole))
            continue;
        whole.text = before.text + '\n' + after.text;
        whole.widest = std::max(before.widest, after.widest);
        break;
    }
    return whole;
}
}

void Label::formatText(float width)
{
    forgetFormat();
    ScalingFont* font = getFont();
    if (width == 0)
        width = getRect().width;
    if (text.empty() || !font || (width == 0 && !noFormat))
        return;

    const Localization* texts = Localization::instance();
    const std::string source = textIsKey && texts ? texts->getString(text, emptyIfMissing) : text;
    // A text in one line is not measured: textSize stays empty, so the label gets no size from it.
    if (noFormat)
        displayText = source;
    else
    {
        FittedText fitted = fitSentences(source, font, width, lineHeight);
        textSize = {0, 0, static_cast<float>(fitted.widest), static_cast<float>(fitted.height)};
        displayText = std::move(fitted.text);
    }
    isFormatted = true;
}

bool Label::fitToChildren(bool visibleOnly)
{
    if (!getFont())
        return true;

    ofRectangle rect = getRect();
    // Starting from 0 lets the label shrink; otherwise the height of a longer former text would
    // stay.
    if (hasFittedHeight() && !text.empty())
        rect.height = 0;
    // Without a width the text may run as wide as the design before it wraps, and its widest line
    // then becomes the width.
    if (!isFormatted)
        formatText(rect.width != 0 ? rect.width : ScreenMetrics::instance().designWidth);
    if (textSize.height > rect.height)
        rect.height = fittedHeight = textSize.height;
    if (rect.width == 0)
        rect.width = fittedWidth = textSize.width;
    // An unchanged size ends here, so the parent is not asked for another layout.
    if (rect == getRect())
        return true;
    setRect(rect);
    if (getParent())
        getParent()->markLayoutDirty();    // it may have to move
    return true;
}

bool Label::hasFittedHeight() const
{
    // The second comparison leaves alone a height that something other than the text has set
    // since.
    return originalRect.height == 0 && getRect().height == fittedHeight;
}

void Label::formatToSize()
{
    // Without a width there is nothing to wrap to yet; fitToChildren below then formats and
    // measures in one go.
    if (getRect().width != 0)
        formatText(0);
    if (getRect().width == 0 || hasFittedHeight())
        fitToChildren(false);
}

void Label::layoutChildren()
{
    Widget::layoutChildren();
    formatToSize();
}

void Label::willAppear()
{
    Widget::willAppear();
    forgetFormat();    // the language may be another one by now
    forgetFittedSize();
    if (getBounds().height == 0)
        fitToChildren(false);
}

void Label::drawContent()
{
    if (text.empty())
        return;
    ScalingFont* font = getFont();
    if (!font)
        return;

    // The runs serve frame after frame until forgetFormat clears isPlaced.
    if (!isPlaced)
    {
        if (!isFormatted)
            formatToSize();
        layoutMarkupText(font, getBounds(), runs, displayText, false, textColor, lineHeight, alignment);
        isPlaced = true;
    }
    drawMarkupRuns(lineHeight, font, getDrawColor(), runs);
}

void setChildText(Widget& parent, std::string_view name, bool isKey, const std::string& text)
{
    if (auto* const label = parent.findChildOf<Label>(name))
        label->setText(isKey, text);
}
