/*
 * Draws the value as a pie cut from the middle of a picture. Each corner gets a place on the
 * screen and the matching point of the picture, both measured from their centres, and the
 * triangles go out in one call.
 */
#include "ui/widgets/RadialProgressBarWidget.h"

#include "framework/Graphics.h"
#include "framework/ScreenMetrics.h"

#include <algorithm>
#include <array>

void RadialProgressBarWidget::drawContent()
{
    const ofRectangle& bounds = getBounds();
    const ofRectangle& source = region.rect;
    if (!region.image || source.width == 0 || source.height == 0)
        return;

    const float units = ScreenMetrics::instance().contentScale;
    const float radius = std::min(bounds.width, bounds.height) / 2;
    const float sourceRadius = std::min(source.width, source.height) / 2;
    const float across = region.image->getWidth(), down = region.image->getHeight();
    const auto makeCorner = [&](const ofPoint& direction)
    {
        const ofPoint place = bounds.getCenter() + direction * radius;
        const ofPoint picture = source.getCenter() + direction * sourceRadius;
        // Places are scaled by contentScale; picture points become fractions of the whole image.
        return TexturedVertex{place.x * units, place.y * units, picture.x / across, picture.y / down};
    };

    // One triangle for each degree, clockwise from the top.
    std::array<TexturedVertex, 360 * 3> corners;
    int count = 0;
    // Part degrees are dropped. 25 percent gives 90 triangles, and 100 percent gives 360, which
    // fills the array exactly.
    const int degrees = getPercent() * 3.6;
    for (int i = 0; i < degrees; ++i)
    {
        corners[count++] = makeCorner({});
        corners[count++] = makeCorner(vectorFromAngle(i - 90));
        corners[count++] = makeCorner(vectorFromAngle(i - 89));
    }
    ofSetColor(255, 255, 255);
    drawTriangles(region.image, corners.data(), count);
}
