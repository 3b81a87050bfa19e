/*
 * Draws a picture as nine slices, so that its corners keep their size while the rest stretches.
 * sliceRect cuts both the source and the target, and the corner size comes from the source for
 * both.
 */
#include "ui/widgets/JImageScale9.h"

#include "framework/Graphics.h"

ofRectangle JImageScale9::sliceRect(const ofRectangle& rect, int slice, float cornerWidth, float cornerHeight)
{
    if (slice < 0 || slice > 8)
        return rect;
    // Slices count along the rows from the top left, with 4 in the middle. For a rect of 100 by 60
    // at 0, 0 and corners of 10, slice 5 is column 2, row 1: {90, 10, 10, 40}.
    const float x[] = {rect.x, rect.x + cornerWidth, rect.x + rect.width - cornerWidth};
    const float y[] = {rect.y, rect.y + cornerHeight, rect.y + rect.height - cornerHeight};
    const float width[] = {cornerWidth, rect.width - 2 * cornerWidth, cornerWidth};
    const float height[] = {cornerHeight, rect.height - 2 * cornerHeight, cornerHeight};
    const int column = slice % 3, row = slice / 3;
    return {x[column], y[row], width[column], height[row]};
}

void JImageScale9::drawContent()
{
    const ofRectangle& bounds = getBounds();
    const float cornerWidth = region.rect.width / 3, cornerHeight = region.rect.height / 3;
    if (!region.image || cornerWidth == 0 || cornerHeight == 0)
        return;
    // Otherwise the middle slices would get a negative size; at exactly two corners they are just
    // empty.
    if (2 * cornerWidth > bounds.width || 2 * cornerHeight > bounds.height)
        return JImage::drawContent();    // no room for the corners

    ofSetColor(255, 255, 255);
    drawNinePatch(region, bounds);
}

void drawNinePatch(const ImageRegion& region, const ofRectangle& rect)
{
    const float cornerWidth = region.rect.width / 3, cornerHeight = region.rect.height / 3;
    for (int slice = 0; slice < 9; ++slice)
        region.image->drawSubsection(JImageScale9::sliceRect(rect, slice, cornerWidth, cornerHeight),
                                     JImageScale9::sliceRect(region.rect, slice, cornerWidth, cornerHeight));
}
