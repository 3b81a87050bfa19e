#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/reaction/LayoutReaction.h"
#include "playfield/reaction/LayoutReactionResultLandscape.h"
#include "playfield/reaction/LayoutReactionResultPortrait.h"

void registerPlayfieldReaction()
{
    registerFactory<LayoutReaction>("LayoutReaction");
    registerFactory<LayoutReactionResultLandscape>("LayoutReactionResultLandscape");
    registerFactory<LayoutReactionResultPortrait>("LayoutReactionResultPortrait");
}
