#pragma once

#include "core/Geometry.h"

// Clips to a rectangle in design units, within the clip that is on already. The caller pushes and pops the clip.
void applyLogicalClip(const ofRectangle& rect);
