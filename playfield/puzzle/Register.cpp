/*
 * Ties the names of the puzzle screens and controls to their classes, so that the factory can make
 * them by name; it has to run before one is asked for.
 */
#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/puzzle/PuzzleLayout.h"
#include "playfield/puzzle/PuzzlePortraitLayout.h"
#include "playfield/puzzle/PuzzleUndoWidget.h"
#include "playfield/puzzle/ResetControl.h"
#include "playfield/puzzle/UndoLayout.h"

void registerPlayfieldPuzzle()
{
    registerFactory<PuzzleLayout>("PuzzleLayout");
    registerFactory<PuzzlePortraitLayout>("PuzzlePortraitLayout");
    registerFactory<PuzzleUndoWidget>("PuzzleUndoWidget");
    registerFactory<UndoLayout>("UndoLayout");
    registerFactory<ResetControl>("ResetControl");
}
