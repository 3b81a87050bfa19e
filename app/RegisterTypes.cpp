#include "app/RegisterTypes.h"

#include "game/RegisterGame.h"
#include "goods/RegisterGoods.h"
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
    registerProgressionTypes();
    registerShopTypes();
    registerPlayfieldTypes();
    registerScreenTypes();
    registerQuorvaneGameTypes();
}
