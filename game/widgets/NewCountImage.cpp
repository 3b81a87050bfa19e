/*
 * Picks the badge for a count: 3 and more share the last picture, and a negative count is treated
 * as 0.
 */
#include "game/widgets/NewCountImage.h"

#include <algorithm>

const std::string& getNewCountImage(int count)
{
    static const std::string images[] = {"", "interface/new1.png", "interface/new2.png", "interface/new3.png"};
    return images[std::clamp(count, 0, 3)];
}
