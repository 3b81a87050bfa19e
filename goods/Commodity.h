#pragma once

#include "core/Factory.h"

#include <cstdint>
#include <string>

class TiXmlElement;

// How the shop presents a good. Its texts are keys.
struct CommodityInfo
{
    std::string name;    // "mana", "hint1"...
    std::string icon;
    std::string shortDesc;
    std::string longDesc;
    std::string title;
    std::string priceKey;    // the setting that holds the price in mana
    int amount = 0;          // what one purchase brings
    std::string iconBig;

    void loadFromXml(const TiXmlElement* element);
    uint32_t getPrice() const;
};

// What the shop can do with a good at the moment.
struct CommodityIndicator
{
    enum Kind
    {
        Buyable = 0,
        Active = 1,    // runs, and can be given back
        Full = 2,
        Hidden = 3
    };
    Kind kind = Buyable;
    float priceFactor = 1;
    int quantity = 1;    // what one purchase brings, where the shop names no amount of its own
};

// One good that the player has, spends and buys. Its entry in the data file tells how the shop presents it.
class Commodity : public im::FactoryObject
{
public:
    virtual uint32_t getAmount() const = 0;
    virtual void add(uint32_t amount, bool bought) = 0;
    virtual void spend(uint32_t amount) = 0;
    virtual void giveBack(uint32_t amount) { spend(amount); }    // to the shop
    virtual CommodityIndicator getIndicator() const = 0;
    virtual void update() {}    // in every frame
    virtual bool needsRecharge() const { return false; }
    virtual bool worksForHours() const { return false; }    // which are its amount then
    virtual uint32_t getFreeAmount() const = 0;             // earned
    virtual uint32_t getBoughtAmount() const = 0;

    CommodityInfo info;

protected:
    void announceChange();    // "commodity_cgf_changed" with the info
};

// Keeps what was earned in a setting, what was bought in the same one with "_buy" behind it, and spends what was earned
// first.
class CommodityInConfig : public Commodity
{
public:
    explicit CommodityInConfig(const std::string& setting) : freeKey(setting), boughtKey(setting + "_buy") {}
    uint32_t getAmount() const override;
    void add(uint32_t amount, bool bought) override;
    void spend(uint32_t amount) override;
    CommodityIndicator getIndicator() const override { return {}; }
    uint32_t getFreeAmount() const override;
    uint32_t getBoughtAmount() const override;

protected:
    const std::string freeKey;
    const std::string boughtKey;
};
