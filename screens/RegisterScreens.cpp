#include "screens/RegisterScreens.h"

void registerScreenTypes()
{
    registerScreenArtifacts();
    registerScreenEncyclopedia();
    registerScreenMenus();
    registerScreenProfiles();
    registerScreenSettings();
    registerScreenShop();
}
