#include "ui/LogicalClip.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

void applyLogicalClip(const ofRectangle& rect)
{
    ofRectangle pixels = ScreenMetrics::instance().toScreenRect(rect);
    if (ofRectangle outer; ofGetClipRect(outer))
        pixels = rectIntersection(pixels, outer);
    ofApplyScissor(pixels);
}
