/*
 * Ties the names that goods have in the data file to the classes made for them, together with the
 * arguments passed along. It has to run before the goods are loaded from that file, since they are
 * made by these names.
 */
#include "goods/RegisterGoods.h"

#include "goods/CommodityBonuspack.h"
#include "goods/CommodityDisableRepetitions.h"
#include "goods/CommodityFrame.h"
#include "goods/CommodityHint.h"
#include "goods/CommodityLight.h"
#include "goods/CommodityMana.h"
#include "goods/CommodityNoAds.h"

// By name, with the setting that counts what was earned.
void registerGoods()
{
    const std::string prefix = "initgame_params_";
    registerFactory<CommodityMana>("mana", prefix + "mana");
    registerFactory<CommodityHint>("hint1", prefix + "hint1");
    registerFactory<CommodityHint>("hint2", prefix + "hint2");
    registerFactory<CommodityHint>("hint3", prefix + "hint3");
    registerFactory<CommodityHint>("ha_fifty_fifty", prefix + "ha_fifty_fifty");
    registerFactory<CommodityHint>("ha_show_group", prefix + "ha_show_group");
    registerFactory<CommodityHint>("ha_show_ele", prefix + "ha_show_ele");
    registerFactory<CommodityHint>("hog_hint", prefix + "hog_hint");
    // The setting isn't always the prefix and the name: undo1 counts in initgame_params_undo,
    // dotted in initgame_params_nonpaired and gray in initgame_params_final. Building the setting
    // from the name would lose these three.
    registerFactory<CommodityInConfig>("undo1", prefix + "undo");
    registerFactory<CommodityInConfig>("key", prefix + "key");
    registerFactory<CommodityFrame>("dotted", prefix + "nonpaired");
    registerFactory<CommodityFrame>("gray", prefix + "final");
    registerFactory<CommodityLuck>("luck", prefix + "luck");
    registerFactory<CommodityDisableRepetitions>("disable_repetitions", prefix + "disable_repetitions");
    // Lights are told apart by a number and are given no setting.
    registerFactory<CommodityLight>("light1", 1);
    registerFactory<CommodityLight>("light2", 2);
    registerFactory<CommodityLight>("light3", 3);
    registerFactory<CommodityBonuspack>("bonuspack");
    registerFactory<CommodityNoAds>("noads_com");
}
