#include "core/Factory.h"
#include "shop/RegisterShop.h"
#include "shop/widgets/ManaWidget.h"

void registerShopWidgets()
{
    registerFactory<ManaWidget>("ManaWidget");
}
