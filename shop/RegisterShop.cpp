/*
 * Registers the shop's classes by name. A "custom" bonus whose class is "bonus_subscribe" gets its
 * handler through this.
 */
#include "shop/RegisterShop.h"

#include "core/Factory.h"
#include "shop/bonuses/BonusHandlerSubscribe.h"
#include "shop/payment/Trialpay.h"
#include "shop/purchases/InAppWidget.h"

void registerShopTypes()
{
    registerShopWidgets();
    registerFactory<BonusHandlerSubscribe>("bonus_subscribe");
    registerFactory<InAppWidget>("InAppWidget");
    registerFactory<Trialpay>("Trialpay");
}
