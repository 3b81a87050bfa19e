#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/landscape/GroupLandscapeGameWidget.h"
#include "playfield/landscape/GroupLandscapeWidgetElements.h"
#include "playfield/landscape/GroupLandscapeWidgetGroups.h"
#include "playfield/landscape/LayoutGroupsLandscape.h"

void registerPlayfieldLandscape()
{
    registerFactory<LayoutGroupsLandscape>("LayoutGroupsLandscape");
    registerFactory<GroupLandscapeGameWidget>("GroupLandscapeGameWidget");
    registerFactory<GroupLandscapeWidgetGroups>("GroupLandscapeWidgetGroups");
    registerFactory<GroupLandscapeWidgetElements>("GroupLandscapeWidgetElements");
}
