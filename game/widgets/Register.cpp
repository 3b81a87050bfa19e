/*
 * Ties the class names of the game's widgets to their types in the factory, so that a widget can
 * be created from a string. registerGameWidgets has to run before one of these is asked for by
 * name.
 */
#include "core/Factory.h"
#include "game/RegisterGame.h"
#include "game/widgets/AlphabetLine.h"
#include "game/widgets/AlphabetWidget.h"
#include "game/widgets/CloudSyncProgressLabel.h"
#include "game/widgets/ElementSlot.h"
#include "game/widgets/ElementWidget.h"
#include "game/widgets/GroupImage.h"

void registerGameWidgets()
{
    registerFactory<ElementWidget>("ElementWidget");
    registerFactory<ElementSlot>("ElementSlot");
    registerFactory<GroupImage>("GroupImage");
    registerFactory<AlphabetWidget>("AlphabetWidget");
    registerFactory<AlphabetLine>("AlphabetLine");
    registerFactory<CloudSyncProgressLabel>("CloudSyncProgressLabel");
}
