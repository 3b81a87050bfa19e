/*
 * Ties the screens of the settings to the names by which they are created; the one for the secret
 * goes by "PinCode", without "Layout".
 */
#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/settings/LayoutLanguage.h"
#include "screens/settings/LayoutOptions.h"
#include "screens/settings/LayoutPinCode.h"

void registerScreenSettings()
{
    registerFactory<LayoutLanguage>("LayoutLanguage");
    registerFactory<LayoutOptions>("LayoutOptions");
    registerFactory<LayoutOptionsLandscape>("LayoutOptionsLandscape");
    registerFactory<LayoutPinCode>("PinCode");
}
