/*
 * Stores the purchase in the settings first, then sends the event about it.
 */
#include "goods/CommodityNoAds.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"

void CommodityNoAds::add(uint32_t, bool)
{
    setNoAdsBought();
}

void setNoAdsBought()
{
    config().setBool("ad_inapp_bought", true);
    sendEvent("no_ads_bought");
}
