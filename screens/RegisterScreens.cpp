#include "screens/RegisterScreens.h"

void registerScreenTypes()
{
    registerScreenArtifacts();
    registerScreenCredits();
    registerScreenEncyclopedia();
    registerScreenMenus();
    registerScreenProfiles();
    registerScreenSettings();
    registerScreenShop();
}
