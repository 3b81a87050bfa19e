#include "shop/RegisterShop.h"

void registerShopTypes()
{
    registerShopWidgets();
}
