#include "framework/PageRoom.h"

#include <algorithm>

std::optional<PixelRect> PageRoom::take(int width, int height)
{
    // The free rectangle that leaves the narrowest strip.
    const auto waste = [=](const PixelRect& rect) { return std::min(rect.width - width, rect.height - height); };
    auto best = free.end();
    for (auto rect = free.begin(); rect != free.end(); ++rect)
        if (rect->width >= width && rect->height >= height && (best == free.end() || waste(*rect) < waste(*best)))
            best = rect;
    if (best == free.end())
        return std::nullopt;

    const PixelRect rect = *best;
    free.erase(best);
    PixelRect right = {rect.x + width, rect.y, rect.width - width, height};
    PixelRect below = {rect.x, rect.y + height, width, rect.height - height};
    if (right.width < below.height)
        below.width = rect.width;
    else
        right.height = rect.height;
    for (const PixelRect& rest : {right, below})
        if (rest.width > 0 && rest.height > 0)
            free.push_back(rest);
    ++taken;
    return PixelRect{rect.x, rect.y, width, height};
}

void PageRoom::giveBack(const PixelRect& place)
{
    PixelRect joined = place;
    while (joinWithNeighbour(joined))
        ;
    free.push_back(joined);
    if (--taken == 0)
        free = {page};    // however it was cut
}

bool PageRoom::joinWithNeighbour(PixelRect& place)
{
    for (auto other = free.begin(); other != free.end(); ++other)
    {
        const bool inRow = other->y == place.y && other->height == place.height &&
                           (other->x == place.x + place.width || other->x + other->width == place.x);
        const bool inColumn = other->x == place.x && other->width == place.width &&
                              (other->y == place.y + place.height || other->y + other->height == place.y);
        if (!inRow && !inColumn)
            continue;
        place = {std::min(place.x, other->x), std::min(place.y, other->y),
                 inRow ? place.width + other->width : place.width, inRow ? place.height : place.height + other->height};
        free.erase(other);
        return true;
    }
    return false;
}
