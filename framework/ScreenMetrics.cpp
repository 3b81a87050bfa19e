/*
 * Converts between design units, drawing units and window pixels with the scales and offsets that
 * fit works out. toScreenRect multiplies by both scales and adds the offsets; toLogicalPoint takes
 * the same steps backwards.
 */
#include "framework/ScreenMetrics.h"

#include <algorithm>

void ScreenMetrics::fit(unsigned width, unsigned height)
{
    screenWidth = width;
    screenHeight = height;
    // A side of zero keeps the last scale and offsets, and so avoids dividing by zero.
    if (width == 0 || height == 0 || designWidth == 0 || designHeight == 0)
        return;

    const float drawnWidth = designWidth * contentScale, drawnHeight = designHeight * contentScale;
    // The smaller ratio lets both sides fit: 800 x 600 in 1920 x 1080 gives min(2.4, 1.8) = 1.8,
    // so 1440 are drawn and offsetX is 240.
    fitScale = std::min(width / drawnWidth, height / drawnHeight);
    offsetX = std::max(0.0f, (width - drawnWidth * fitScale) / 2);
    offsetY = std::max(0.0f, (height - drawnHeight * fitScale) / 2);
}

ofPoint ScreenMetrics::toLogicalPoint(const ofPoint& point) const
{
    return {(point.x - offsetX) / fitScale / contentScale, (point.y - offsetY) / fitScale / contentScale, 0};
}

ofRectangle ScreenMetrics::toLogicalRect(const ofRectangle& rect) const
{
    const ofPoint origin = toLogicalPoint({rect.x, rect.y});
    return {origin.x, origin.y, rect.width / fitScale / contentScale, rect.height / fitScale / contentScale};
}

ofRectangle ScreenMetrics::getDesignRect() const
{
    return {0, 0, static_cast<float>(designWidth), static_cast<float>(designHeight)};
}

ofRectangle ScreenMetrics::getWindowRect() const
{
    return toLogicalRect({0, 0, static_cast<float>(screenWidth), static_cast<float>(screenHeight)});
}

ofRectangle ScreenMetrics::toScreenRect(const ofRectangle& rect) const
{
    const float scale = fitScale * contentScale;
    return {offsetX + rect.x * scale, offsetY + rect.y * scale, rect.width * scale, rect.height * scale};
}
