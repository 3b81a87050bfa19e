/*
 * Registers the types of the playfield's subfolders, then the tutorial condition beside them, so
 * that layouts can create them by name.
 */
#include "playfield/RegisterPlayfield.h"

#include "core/Factory.h"
#include "playfield/TutorialCreateLava.h"

void registerPlayfieldTypes()
{
    registerPlayfieldLandscape();
    registerPlayfieldLog();
    registerPlayfieldPuzzle();
    registerPlayfieldPortrait();
    registerPlayfieldReaction();
    registerPlayfieldStatusBar();
    registerPlayfieldWidgets();
    registerFactory<TutorialCreateLava>("tutorial_create_lava");
}
