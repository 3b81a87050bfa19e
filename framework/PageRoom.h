#pragma once

#include <optional>
#include <vector>

struct PixelRect
{
    int x = 0, y = 0, width = 0, height = 0;
};

// Finds room for rectangles on a page. The free rest of the page is kept as rectangles, which are cut when something is
// placed and joined again when it is given back.
class PageRoom
{
public:
    PageRoom(int width, int height) : page{0, 0, width, height}, free{page} {}
    std::optional<PixelRect> take(int width, int height);
    void giveBack(const PixelRect& place);
    int countTaken() const { return taken; }

private:
    bool joinWithNeighbour(PixelRect& place);

    PixelRect page;
    std::vector<PixelRect> free;
    int taken = 0;
};
