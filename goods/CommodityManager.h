#pragma once

#include "core/Published.h"
#include "goods/BonusPack.h"
#include "goods/Commodity.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// All goods and bonus packs of "shop/commodities.xml", by name.
class CommodityManager
{
public:
    void load(const std::string& path);
    void loadConfigBonusPacks();    // the settings "bonus_pack_..." replace packs of the same name
    void update();                  // in every frame

    Commodity* getCommodity(const std::string& name) const;    // null when there is none
    BonusPack* getBonusPack(const std::string& name);          // the same; "bonuspack" is a random one
    BonusPack* pickRandomBonusPack(int day, bool withoutMana);
    BonusPack* pickSurprise();    // what the good "bonuspack" brings

    BonusPack* addBonusPack(const std::string& jsonText);
    void removeBonusPack(const std::string& name);

    std::string amountsToJson() const;    // {"hint1":5,"mana":1000}

private:
    void addCommodity(const TiXmlElement* entry);
    BonusPack* addBonusPack(BonusPack pack);

    std::map<std::string, std::unique_ptr<Commodity>> commodities;
    std::map<std::string, BonusPack> bonusPacks;
    Published<CommodityManager> published{this};
};

// Of the application; null when there is none
Commodity* findCommodity(const std::string& name);
BonusPack* findBonusPack(const std::string& name);

inline CommodityManager* getCommodities()
{
    return Published<CommodityManager>::get();
}
