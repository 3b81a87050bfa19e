#pragma once

#include "media/graphic/Graphic.h"

namespace qv_directmatch
{

// Rays flash up on the glass where two elements react, and sparks fly before the tiles. Both go by themselves.
void addReactionLight(graphic::GraphicsContainer& behind, graphic::GraphicsContainer& before, const ofPoint& place);

}
