#pragma once

#include "playfield/portrait/LayoutGroups.h"
#include "playfield/puzzle/PuzzleCommon.h"

// "PuzzlePortraitLayout"
class PuzzlePortraitLayout : public PuzzlePlayfield<LayoutGroups>
{
};
