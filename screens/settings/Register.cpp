#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/settings/LayoutLanguage.h"
#include "screens/settings/LayoutOptions.h"

void registerScreenSettings()
{
    registerFactory<LayoutLanguage>("LayoutLanguage");
    registerFactory<LayoutOptions>("LayoutOptions");
    registerFactory<LayoutOptionsLandscape>("LayoutOptionsLandscape");
}
