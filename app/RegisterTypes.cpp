#include "app/RegisterTypes.h"

#include "game/RegisterGame.h"
#include "goods/RegisterGoods.h"
#include "hog/RegisterHog.h"
#include "minigames/RegisterMinigames.h"
#include "online/RegisterOnline.h"
#include "planet/RegisterPlanet.h"
#include "playfield/RegisterPlayfield.h"
#include "product/RegisterProduct.h"
#include "progression/RegisterProgression.h"
#include "screens/RegisterScreens.h"
#include "shop/RegisterShop.h"
#include "ui/RegisterUi.h"

void registerTypes()
{
    registerUiTypes();
    registerGoods();
    registerGameTypes();
    registerOnlineTypes();
    registerProgressionTypes();
    registerShopTypes();
    registerPlayfieldTypes();
    registerScreenTypes();
    registerMinigameTypes();
    registerHogTypes();
    registerPlanetTypes();
    registerQuorvaneGameTypes();
}
