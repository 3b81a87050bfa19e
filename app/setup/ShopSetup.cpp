#include "app/GameApplication.h"
#include "app/setup/Areas.h"
#include "hog/UnlockGameWidget.h"

void setUpShop(GameApplication& application)
{
    application.addSetupStep([&application]
                             { application.managers->keep(std::make_unique<UnlockGameWidget>())->init(); });
}
