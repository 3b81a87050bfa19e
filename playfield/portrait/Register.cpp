#include "core/Factory.h"
#include "playfield/RegisterPlayfield.h"
#include "playfield/portrait/GroupPortraitWidgetGroups.h"
#include "playfield/portrait/LayoutGroups.h"

void registerPlayfieldPortrait()
{
    registerFactory<GroupPortraitWidgetGroups>("GroupPortraitWidgetGroups");
    registerFactory<LayoutGroups>("LayoutGroups");
}
