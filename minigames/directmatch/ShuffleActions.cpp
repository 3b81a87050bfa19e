/*
 * Takes the tiles off the field and lets them burst while the action holds them; the level variant
 * then shows its box.
 */
#include "minigames/directmatch/ShuffleActions.h"

#include "minigames/directmatch/LayoutMatchDirect.h"
#include "minigames/directmatch/TileEffects.h"

namespace qv_directmatch
{

ShuffleClearFieldAction::ShuffleClearFieldAction(LayoutMatchDirect& screen) : TilesAction(screen)
{
    // Delays: 0 at the lower left, 0.0625 s more per row up, 0.25 s more per column.
    for (int row = MatchField::rows - 1; row >= 0; --row)
        for (int column = 0; column < MatchField::columns; ++column)
            if (TilePointer tile = screen.field.takeTile({column, row}))
                burstAway(hold(std::move(tile)), (MatchField::rows - 1 - row) * 0.0625f + column * 0.25f, 1);
    screen.field.dropFalling();
}

void ShuffleLevelCompleteFieldAction::finish()
{
    screen.showLevelUpBox();
}

}
