#include "screens/RegisterScreens.h"

void registerScreenTypes()
{
    registerScreenEncyclopedia();
    registerScreenMenus();
    registerScreenProfiles();
    registerScreenSettings();
}
