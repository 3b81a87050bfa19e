#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/credits/LayoutCredits.h"

void registerScreenCredits()
{
    registerFactory<LayoutCredits>("LayoutCredits");
}
