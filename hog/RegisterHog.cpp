/*
 * Ties the names used in layouts and game files to the classes for hidden games: the objects of
 * the logic, the layers of the scene, the panel with its boards, and the menu. It has to run
 * before such files are read.
 */
#include "hog/RegisterHog.h"

#include "core/Factory.h"
#include "hog/menu/HOGEpisodeControl.h"
#include "hog/menu/HOGGameBadge.h"
#include "hog/model/HOGObject.h"
#include "hog/panel/HOGBlinker.h"
#include "hog/panel/HOGBoardController.h"
#include "hog/panel/HOGGameProgress.h"
#include "hog/panel/HOGHintController.h"
#include "hog/panel/HOGTaskWidget.h"
#include "hog/scene/HOGFlyController.h"
#include "hog/scene/HOGImageLayer.h"
#include "hog/scene/HOGLevel.h"
#include "hog/scene/hogWidget.h"

void registerHogTypes()
{
    registerFactory<HOGObject>("hog_object");
    registerFactory<HOGItemObject>("hog_item");

    // The name in the files can differ from the class, as with "hogBaseLayer" for HOGLayer and
    // "HOGWidget" for hogWidget, so renaming a class must leave these texts alone.
    registerFactory<HOGLayer>("hogBaseLayer");
    registerFactory<HOGImageLayer>("image_layer");
    registerFactory<HOGLevel>("hogBaseLevel");
    registerFactory<hogWidget>("HOGWidget");
    registerFactory<HOGFlyController>("HOGFlyController");

    registerFactory<HOGTaskWidget>("HOGTaskWidget");
    registerFactory<HOGWorldBoard>("HOGWorldBoard");
    registerFactory<HOGContoursBoard>("HOGContoursBoard");
    registerFactory<HOGReactionBoard>("HOGReactionBoard");
    registerFactory<HOGHintController>("HOGHintController");
    registerFactory<HOGGameProgress>("HOGGameProgress");
    registerFactory<HOGBlinker>("HOGBlinker");

    registerFactory<HOGEpisodeControl>("HOGEpisodeControl");
    registerFactory<HOGGameBadge>("HOGGameBadge");
}
