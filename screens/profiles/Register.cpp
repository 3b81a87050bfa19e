/*
 * Makes the two widgets about players available to layouts under their class names.
 */
#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/profiles/ProfileController.h"
#include "screens/profiles/UserName.h"

void registerScreenProfiles()
{
    registerFactory<ProfileController>("ProfileController");
    registerFactory<UserName>("UserName");
}
