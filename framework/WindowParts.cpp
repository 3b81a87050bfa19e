#include "framework/WindowParts.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float costOfPart = 4000;    // a place more takes as long as so many pixels

float area(const ofRectangle& place)
{
    return place.width * place.height;
}

ofRectangle unite(const ofRectangle& a, const ofRectangle& b)
{
    const float left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.width, b.x + b.width) - left, std::max(a.y + a.height, b.y + b.height) - top};
}

// The pixels that only the two together hold. Less than nothing for those that overlap: drawn one after the other, what
// is translucent would be there twice.
float wasteOf(const ofRectangle& a, const ofRectangle& b)
{
    return rectsOverlap(a, b) ? -1 : area(unite(a, b)) - area(a) - area(b);
}

ofRectangle toWholePixels(const ofRectangle& place)
{
    const float x = std::floor(place.x), y = std::floor(place.y);
    return {x, y, std::ceil(place.x + place.width) - x, std::ceil(place.y + place.height) - y};
}
}

void WindowParts::add(const ofRectangle& place)
{
    // What grows may reach the next one.
    ofRectangle added = toWholePixels(place);
    while (count > 0)
    {
        const auto nearest = std::min_element(parts.begin(), parts.begin() + count,
                                              [&](const ofRectangle& a, const ofRectangle& b)
                                              { return wasteOf(a, added) < wasteOf(b, added); });
        if (count < parts.size() && wasteOf(*nearest, added) > costOfPart)
            break;
        added = unite(*nearest, added);
        remove(nearest - parts.begin());
    }
    parts[count++] = added;
}

void WindowParts::fit(const ofRectangle& window)
{
    for (size_t i = count; i-- > 0;)
    {
        parts[i] = rectIntersection(parts[i], window);
        if (parts[i].width == 0 || parts[i].height == 0)
            remove(i);
    }
}

void WindowParts::remove(size_t index)
{
    parts[index] = parts[--count];
}
