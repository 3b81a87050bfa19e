#include "game/widgets/NewCountImage.h"

#include <algorithm>

std::string getNewCountImage(int count)
{
    return count <= 0 ? "" : "interface/new" + std::to_string(std::min(count, 3)) + ".png";
}
