/*
 * Ties the tag names used in layouts to the widget classes that are made for them. The strings are
 * what layouts refer to, so a class can be renamed freely, while a changed string leaves layouts
 * with a tag that no longer fits. Registration has to come before the first layout with such a tag
 * is loaded.
 */
#include "core/Factory.h"
#include "shop/RegisterShop.h"
#include "shop/bonuses/BonusScrollList.h"
#include "shop/items/SPentagramItem.h"
#include "shop/items/ShopItem.h"
#include "shop/items/ShopShelf.h"
#include "shop/offers/OfferWidgets.h"
#include "shop/rewards/MessageBoxFortune.h"
#include "shop/widgets/ChestButton.h"
#include "shop/widgets/CommodityQuantity.h"
#include "shop/widgets/CommodityWidget.h"
#include "shop/widgets/CrossOut.h"
#include "shop/widgets/FrameCount.h"
#include "shop/widgets/InappTimer.h"
#include "shop/widgets/ManaWidget.h"
#include "shop/widgets/MiniShop.h"

void registerShopWidgets()
{
    registerFactory<BonusPackWidget>("BonusPackWidget");
    registerFactory<BonusScrollList>("BonusList");
    registerFactory<ChestButton>("ChestButton");
    registerFactory<CommodityQuantity>("CommodityQuantity");
    registerFactory<CommodityWidget>("CommodityWidget");
    registerFactory<CrossOut>("CrossOut");
    registerFactory<FrameCount>("FrameCount");
    registerFactory<InappTimer>("InappTimer");
    registerFactory<ManaWidget>("ManaWidget");
    // One class under two names, so layouts may use either.
    registerFactory<MessageBoxFortune>("MessageBoxFortune");
    registerFactory<MessageBoxFortune>("Fortune");
    registerFactory<MiniShop>("MiniShop");
    registerFactory<SPentagramItem>("SPentagramItem");
    registerFactory<ShopItem>("ShopItem");
    registerFactory<ShopShelf>("ShopShelf");

    // Here the tags differ from the class names, so search for the tag when looking for uses in
    // layouts.
    registerFactory<NoAdsInappControl>("ShowNoAds");
    registerFactory<StarterKitControl>("ShowStarterKit");
    registerFactory<StarterKitTimer>("StarterKitTimer");
    registerFactory<WidgetArrange>("WidgetArrange");
}
