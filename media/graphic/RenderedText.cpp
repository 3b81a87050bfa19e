/*
 * Lays out marked-up text as runs and draws them round the graphic's origin. Plain text is laid
 * out at each draw, while boxed text keeps its runs until the text, the line height or the frame
 * changes. Sizes come from the frame or the font, so they are known before the first draw.
 */
#include "framework/Graphics.h"
#include "framework/ScalingFont.h"
#include "framework/ScreenMetrics.h"
#include "media/graphic/Graphic.h"

#include <cmath>

namespace
{

uint32_t packColor(const ofColor& color)
{
    // Alpha goes into the top byte: opaque 255, 128, 0 gives 0xFFFF8000. Widening first keeps the
    // shift by 24 out of the sign bit of an int.
    return uint32_t(color.a) << 24 | uint32_t(color.r) << 16 | uint32_t(color.g) << 8 | uint32_t(color.b);
}

}

namespace graphic
{

RenderedText::RenderedText(ScalingFont* font, const std::string& text) : text(text), font(font) {}

int RenderedText::getWidth() const
{
    return font ? std::ceil(font->stringWidth(text, true)) : 0;
}

int RenderedText::getHeight() const
{
    return font ? std::ceil(font->textHeight(text)) : 0;
}

void RenderedText::drawSelf()
{
    layoutMarkupText(font, {}, runs, text, false, 0, 0, 0x22);
    drawMarkupRuns(0, font, packColor(color), runs);
}

WrappedText::WrappedText(const std::string& text, ScalingFont* font)
    : RenderedText(font, text), lineHeight(font ? std::lround(font->getLineHeight()) : 0)
{
}

void WrappedText::setFrame(float x, float y, float width, float height)
{
    frame = {0, 0, std::max(width, 0.0f), std::max(height, 0.0f)};
    // Makes the next draw lay the text out again, even if it is the same.
    laidOutText.clear();
    // Comes after the frame, since the centre is derived from the new size.
    setTopLeft({x, y});
}

int WrappedText::getWidth() const
{
    return frame.width > 0 ? frame.width : RenderedText::getWidth();
}

int WrappedText::getHeight() const
{
    return frame.height > 0 ? frame.height : RenderedText::getHeight();
}

void WrappedText::drawSelf()
{
    if (laidOutText != text || laidOutHeight != lineHeight)
        layOut();
    ofPushMatrix();
    const float contentScale = ScreenMetrics::instance().contentScale;
    // From the centre to the top left corner, where the runs begin.
    ofTranslate(getWidth() / -2.0f * contentScale, getHeight() / -2.0f * contentScale);
    drawMarkupRuns(0, font, packColor(color), runs);
    ofPopMatrix();
}

void WrappedText::layOut()
{
    layoutMarkupText(font, frame, runs, text, frame.width > 0, 0, 0, 0x11);
    // Stretches the distances between lines: with a font height of 20 and a lineHeight of 30, y =
    // 40 becomes 60.
    for (TextRun& run : runs)
        run.y *= lineHeight / font->getLineHeight();
    laidOutText = text;
    laidOutHeight = lineHeight;
}

}
