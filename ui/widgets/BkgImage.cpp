/*
 * Fits the picture to the window on appearing, on a new picture and on a resize event.
 */
#include "ui/widgets/BkgImage.h"

#include "framework/ScreenMetrics.h"

#include <algorithm>

static const std::string resizeEvent = "event_screen_resized";

void BkgImage::willAppear()
{
    DynamicImage::willAppear();
    fitToScreen();
    hearWhileShown({resizeEvent});
}

void BkgImage::setImage(ScalingImage* image)
{
    DynamicImage::setImage(image);
    fitToScreen();
}

bool BkgImage::onEvent(const Event& event)
{
    if (event.name == resizeEvent)
        fitToScreen();
    return false;
}

// Where originalRect has no size, that side grows to at least the window's and is centred on it.
// With a window from -100 of width 1200, a width of 1000 becomes 1200 at x -100; 1400 stays and
// starts at -200.
void BkgImage::fitToScreen()
{
    const ofRectangle screen = ScreenMetrics::instance().getWindowRect();
    ofRectangle rect = {0, 0, region.rect.width, region.rect.height};
    if (originalRect.width == 0)
    {
        rect.width = std::max(screen.width, rect.width);
        rect.x = (screen.width - rect.width) / 2 + screen.x;
    }
    if (originalRect.height == 0)
    {
        rect.height = std::max(screen.height, rect.height);
        rect.y = (screen.height - rect.height) / 2 + screen.y;
    }
    setRect(rect);

    // Beside the design nothing shows, so a picture that fills it keeps its shape in any window.
    const ofRectangle design = ScreenMetrics::instance().getDesignRect();
    // Both sides must reach the design's size, otherwise the picture is stretched.
    const bool fillsDesign = region.rect.width >= design.width && region.rect.height >= design.height;
    contentMode = fillsDesign ? AspectFit : Stretch;
}
