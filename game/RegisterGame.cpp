/*
 * Ties the names that data files and layouts use to classes; PuzzleGame answers to two of them.
 */
#include "game/RegisterGame.h"

#include "game/conversion/SaveConverterCommon.h"
#include "game/data/Conditions.h"
#include "game/puzzle/PuzzleGame.h"

void registerGameTypes()
{
    registerAchievementConditions();
    for (const char* name : {"puzzle", "PuzzleGame"})
        registerFactory<PuzzleGame>(name);
    // runSaveConversion() puts this name together from the game ID and "SaveConverter", so both
    // have to agree.
    registerFactory<QVSaveConverter>("QuorvaneSaveConverter");
    registerGameWidgets();
}
