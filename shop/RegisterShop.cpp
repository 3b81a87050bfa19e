#include "shop/RegisterShop.h"

#include "core/Factory.h"
#include "shop/payment/Trialpay.h"

void registerShopTypes()
{
    registerShopWidgets();
    registerFactory<Trialpay>("Trialpay");
}
