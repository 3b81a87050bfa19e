/*
 * Makes the classes of the shop screen creatable by name, so that the layouts of the shop can use
 * them.
 */
#include "core/Factory.h"
#include "screens/RegisterScreens.h"
#include "screens/shop/AdditionalControll.h"
#include "screens/shop/LayoutShop.h"
#include "screens/shop/ShopToolbarButton.h"

void registerScreenShop()
{
    registerFactory<AdditionalControll>("AdditionalControll");
    registerFactory<LayoutShop>("LayoutShop");
    registerFactory<ShopToolbarButton>("ShopToolbarButton");
}
