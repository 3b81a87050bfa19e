#pragma once

#include "core/Geometry.h"
#include "ui/WidgetTree.h"

// Of these icons, in the same tree as the dragged widget, the one that it covers most; null when it covers none.
// `part` tells how much of that icon is covered.
template <class Icons> auto findCoveredElement(Widget& dragged, const Icons& icons, float* part = nullptr)
{
    typename Icons::value_type covered = nullptr;
    float largest = 0;
    for (auto* icon : icons)
    {
        if (!icon->isVisible())
            continue;
        const ofPoint corner = convertPointToWidget({}, icon, &dragged);
        const ofRectangle& size = icon->getBounds();
        const ofRectangle common = rectIntersection({corner.x, corner.y, size.width, size.height}, dragged.getBounds());
        const float area = common.width * common.height;
        if (area <= largest)
            continue;
        covered = icon;
        largest = area;
        if (part)
            *part = area / (size.width * size.height);
    }
    return covered;
}
