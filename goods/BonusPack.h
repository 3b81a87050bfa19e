#pragma once

#include <string>
#include <vector>

class Commodity;
class TiXmlElement;

struct BonusPackItem
{
    Commodity* commodity = nullptr;    // never null in a pack
    int amount = 0;
    bool showAmount = true;    // in the box that hands the pack over
};

// Goods that are given together, from the data file, a setting or the game server.
class BonusPack
{
public:
    void loadFromXml(const TiXmlElement* element);
    void loadFromJson(const std::string& text);
    std::string toJson() const;
    void apply(bool bought) const;                            // gives the goods to the player
    int getAmount(const std::string& commodityName) const;    // 0 when there is none in it

    int day = 0;       // of a daily series; 5 stands for all later days too
    int chance = 0;    // its weight when a pack is drawn
    std::string name;
    std::string stat;      // what the statistics call it
    std::string header;    // of the reward box, a key
    std::vector<BonusPackItem> items;
    bool consumable = true;
    bool needApply = true;    // the reward box gives the goods too
    std::string text;         // of the reward box, a key

private:
    void addItem(const std::string& commodityName, int amount, bool showAmount);
};
