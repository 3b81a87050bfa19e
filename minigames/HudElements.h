#pragma once

#include "media/graphic/Graphic.h"

// What a match game shows over its field.
class HudElements : public graphic::GraphicsContainer
{
};
