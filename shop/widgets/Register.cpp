#include "core/Factory.h"
#include "shop/RegisterShop.h"
#include "shop/widgets/CommodityQuantity.h"
#include "shop/widgets/CommodityWidget.h"
#include "shop/widgets/InappTimer.h"
#include "shop/widgets/ManaWidget.h"

void registerShopWidgets()
{
    registerFactory<BonusPackWidget>("BonusPackWidget");
    registerFactory<CommodityQuantity>("CommodityQuantity");
    registerFactory<CommodityWidget>("CommodityWidget");
    registerFactory<InappTimer>("InappTimer");
    registerFactory<ManaWidget>("ManaWidget");
}
