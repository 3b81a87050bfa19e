#include "goods/RegisterGoods.h"

#include "goods/CommodityBonuspack.h"
#include "goods/CommodityDisableRepetitions.h"
#include "goods/CommodityFrame.h"
#include "goods/CommodityHint.h"
#include "goods/CommodityLight.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityNoAds.h"

void registerGoods()
{
    registerFactory<CommodityInConfig>("CommodityInConfig");
    registerFactory<CommodityMana>("CommodityMana");
    registerFactory<CommodityHint>("CommodityHint");
    registerFactory<CommodityFrame>("CommodityFrame");
    registerFactory<CommodityLuck>("CommodityLuck");
    registerFactory<CommodityDisableRepetitions>("CommodityDisableRepetitions");
    registerFactory<CommodityLight>("CommodityLight");
    registerFactory<CommodityBonuspack>("CommodityBonuspack");
    registerFactory<CommodityNoAds>("CommodityNoAds");
}
