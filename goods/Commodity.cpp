/*
 * Reads how the shop presents a good, and implements the goods whose amounts live in two settings.
 * Nothing is cached: the getters read the settings on each call, and add and spend write them
 * before they announce the change, so listeners find the new amounts.
 */
#include "goods/Commodity.h"

#include "core/Config.h"
#include "core/EventDispatcher.h"
#include "core/Xml.h"

#include <algorithm>

void CommodityInfo::loadFromXml(const TiXmlElement* element)
{
    name = getXmlAttribute(element, "name");
    icon = getXmlAttribute(element, "icon");
    iconBig = getXmlAttribute(element, "icon_big");
    shortDesc = getXmlAttribute(element, "short_desc");
    longDesc = getXmlAttribute(element, "long_desc");
    priceKey = getXmlAttribute(element, "price");
    title = getXmlAttribute(element, "title");
    amount = getXmlAttributeInt(element, "amount");
}

// Looked up on each call, so a changed setting takes effect without loading the goods again.
uint32_t CommodityInfo::getPrice() const
{
    return config().getInt(priceKey);
}

void Commodity::announceChange()
{
    sendEvent("commodity_cgf_changed", this, &info);
}

uint32_t CommodityInConfig::getFreeAmount() const
{
    return config().getInt(freeKey);
}

uint32_t CommodityInConfig::getBoughtAmount() const
{
    return config().getInt(boughtKey);
}

uint32_t CommodityInConfig::getAmount() const
{
    return getFreeAmount() + getBoughtAmount();
}

void CommodityInConfig::add(uint32_t amount, bool bought)
{
    const std::string& key = bought ? boughtKey : freeKey;
    config().setInt(key, config().getInt(key) + amount);
    // Adding 0 writes the old value back and tells nobody.
    if (amount != 0)
        announceChange();
}

void CommodityInConfig::spend(uint32_t amount)
{
    const uint32_t free = getFreeAmount();
    const uint32_t bought = getBoughtAmount();
    // With 3 earned and 10 bought, spending 5 takes 3 and 2. Spending 20 takes 3 and 10 and drops
    // the rest, so neither amount wraps below zero.
    const uint32_t fromFree = std::min(amount, free);
    const uint32_t fromBought = std::min(amount - fromFree, bought);
    config().setInt(boughtKey, bought - fromBought);
    config().setInt(freeKey, free - fromFree);
    announceChange();
}
