#include "ui/widgets/Label.h"

#include "core/Xml.h"
#include "framework/ScreenMetrics.h"
#include "media/FontManager.h"
#include "ui/Alignment.h"
#include "ui/text/Localization.h"

#include <algorithm>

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
    if (noFormat)
        displayText = source;
    else
    {
        int widest = 0, height = 0;
        displayText = fitMarkupText(source, font, width, lineHeight, &widest, &height);
        textSize = {0, 0, static_cast<float>(widest), static_cast<float>(height)};
    }
    isFormatted = true;
}

bool Label::fitToChildren(bool visibleOnly)
{
    if (!getFont())
        return true;

    ofRectangle rect = getRect();
    if (hasFittedHeight() && !text.empty())
        rect.height = 0;
    if (!isFormatted)
        formatText(rect.width != 0 ? rect.width : ScreenMetrics::instance().designWidth);
    if (textSize.height > rect.height)
        rect.height = fittedHeight = textSize.height;
    if (rect.width == 0)
        rect.width = fittedWidth = textSize.width;
    if (rect == getRect())
        return true;
    setRect(rect);
    if (getParent())
        getParent()->markLayoutDirty();    // it may have to move
    return true;
}

bool Label::hasFittedHeight() const
{
    return originalRect.height == 0 && getRect().height == fittedHeight;
}

void Label::formatToSize()
{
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

    if (!isPlaced)
    {
        if (!isFormatted)
            formatToSize();
        layoutMarkupText(font, getBounds(), runs, displayText, false, textColor, lineHeight, alignment);
        isPlaced = true;
    }
    drawMarkupRuns(lineHeight, font, getDrawColor(), runs);
}
