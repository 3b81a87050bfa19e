/*
 * Keeps the progress from apply and draws it as the alpha of a white rectangle.
 */
#include "ui/animation/FlashEffector.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

FlashEffector::FlashEffector(double duration, const ofRectangle& rect) : Effector(duration), rect(rect) {}

void FlashEffector::apply(float t)
{
    progress = t;
    // The window replaces the marker values at the first apply and is kept from then on.
    if (rect.x < 0 && rect.y < 0 && rect.width < 0 && rect.height < 0)
        rect = ScreenMetrics::instance().getWindowRect();
    finished = endsNow();
}

void FlashEffector::draw()
{
    // Opaque at progress 0, alpha 127 at 0.5, invisible at 1.
    ofSetColor(255, 255, 255, static_cast<int>(255 - 255 * progress));
    drawScaledRect(rect.x, rect.y, rect.width, rect.height);
    ofSetHexColor(0xFFFFFFFF);
}
