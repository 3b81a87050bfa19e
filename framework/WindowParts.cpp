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

// The pixels that only the two together hold.
float wasteOf(const ofRectangle& a, const ofRectangle& b)
{
    return area(unite(a, b)) - area(a) - area(b);
}
}

void WindowParts::add(const ofRectangle& place)
{
    // What grows may reach the next one.
    ofRectangle added = place;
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
        ofRectangle& part = parts[i];
        const float x = std::floor(part.x), y = std::floor(part.y);
        part =
            rectIntersection({x, y, std::ceil(part.x + part.width) - x, std::ceil(part.y + part.height) - y}, window);
        if (part.width == 0 || part.height == 0)
            remove(i);
    }
}

void WindowParts::remove(size_t index)
{
    parts[index] = parts[--count];
}
