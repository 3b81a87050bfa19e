#include "goods/RegisterGoods.h"

#include "goods/CommodityBonuspack.h"
#include "goods/CommodityDisableRepetitions.h"
#include "goods/CommodityFrame.h"
#include "goods/CommodityHint.h"
#include "goods/CommodityLight.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityNoAds.h"

// The key is the setting that counts the good.
template <class T> static void registerGood(const std::string& name, const std::string& key)
{
    factoryRegistry()[name] = [key] { return new T("initgame_params_" + key); };
}

void registerGoods()
{
    registerGood<CommodityMana>("mana", "mana");
    registerGood<CommodityInConfig>("key", "key");
    registerGood<CommodityInConfig>("undo1", "undo");
    registerGood<CommodityDisableRepetitions>("disable_repetitions", "disable_repetitions");

    registerGood<CommodityHint>("hint1", "hint1");
    registerGood<CommodityHint>("hint2", "hint2");
    registerGood<CommodityHint>("hint3", "hint3");
    registerGood<CommodityHint>("ha_fifty_fifty", "ha_fifty_fifty");
    registerGood<CommodityHint>("ha_show_group", "ha_show_group");
    registerGood<CommodityHint>("ha_show_ele", "ha_show_ele");
    registerGood<CommodityHint>("hog_hint", "hog_hint");

    registerGood<CommodityFrame>("dotted", "nonpaired");
    registerGood<CommodityFrame>("gray", "final");
    registerGood<CommodityLuck>("luck", "luck");

    for (const uint32_t type : {1, 2, 3})
        factoryRegistry()["light" + std::to_string(type)] = [type] { return new CommodityLight(type); };

    registerFactory<CommodityBonuspack>("bonuspack");
    registerFactory<CommodityNoAds>("noads_com");
}
