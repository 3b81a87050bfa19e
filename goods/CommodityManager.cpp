/*
 * Owns the goods and the bonus packs, finds them by name and draws random packs. Goods are loaded
 * first, then the packs of the file, then those of the settings, because packs look up their goods
 * through this manager and a later pack replaces an earlier one of the same name. Callers get
 * plain pointers into the maps; one to a pack holds until that pack is removed, since a map
 * doesn't move its entries.
 */
#include "goods/CommodityManager.h"

#include "core/Config.h"
#include "core/JsonDocument.h"
#include "core/Random.h"
#include "core/Xml.h"

#include <algorithm>
#include <utility>

void CommodityManager::load(const std::string& path)
{
    TiXmlDocument document;
    loadXmlDocument(document, path);
    const TiXmlElement* root = document.FirstChildElement("Commodities");
    // Without this root there are no goods, but the packs of the settings are still loaded below.
    if (root)
    {
        for (auto* entry : getXmlChildren(root, "Commodity"))
            addCommodity(entry);

        // A pass of its own, so that a pack may name goods that stand further down in the file.
        for (auto* entry : getXmlChildren(root, "BonusPack"))
        {
            BonusPack pack;
            pack.loadFromXml(entry);
            addBonusPack(std::move(pack));
        }
    }
    loadConfigBonusPacks();
}

void CommodityManager::addCommodity(const TiXmlElement* entry)
{
    const std::string name = getXmlAttribute(entry, "name");
    // The first entry of a name wins for goods, while for packs it is the last one.
    if (name.empty() || commodities.contains(name))
        return;

    // The name also picks the class, and a name that yields no object is skipped. The info is
    // filled in after construction, so a constructor can't use it yet.
    if (auto commodity = createObject<Commodity>(name))
    {
        commodity->info.loadFromXml(entry);
        commodities[name] = std::move(commodity);
    }
}

void CommodityManager::loadConfigBonusPacks()
{
    std::map<std::string, std::string> settings;
    config().getValuesWithPrefix("bonus_pack_", settings);
    for (const auto& [key, value] : settings)
        addBonusPack(config().getString(key));
}

void CommodityManager::update()
{
    // This is what recharges hints and notices when goods with an end time run out.
    for (const auto& [name, commodity] : commodities)
        commodity->update();
}

Commodity* CommodityManager::getCommodity(const std::string& name) const
{
    const auto commodity = commodities.find(name);
    return commodity == commodities.end() ? nullptr : commodity->second.get();
}

BonusPack* CommodityManager::getBonusPack(const std::string& name)
{
    if (name.empty())
        return nullptr;    // an emptied setting makes a pack without a name
    // A stored pack that is itself called "bonuspack" goes before the random draw.
    if (const auto pack = bonusPacks.find(name); pack != bonusPacks.end())
        return &pack->second;
    return name == "bonuspack" ? pickRandomBonusPack(5, true) : nullptr;
}

// Each pack has the share that its chance is of the sum of all.
static BonusPack* drawPack(const std::vector<BonusPack*>& packs)
{
    std::vector<int> chances;
    // The chances keep the order of the packs, so the drawn index fits both lists. Chances of 1
    // and 3 give shares of a quarter and three quarters.
    std::ranges::transform(packs, std::back_inserter(chances), &BonusPack::chance);
    const int drawn = randomByWeight(chances);
    return drawn < 0 ? nullptr : packs[drawn];
}

BonusPack* CommodityManager::pickRandomBonusPack(int day, bool withoutMana)
{
    std::vector<BonusPack*> candidates;
    for (auto& [name, pack] : bonusPacks)
    {
        // Day 7 takes the packs of day 5, while day 3 takes only its own.
        const bool isOfDay = pack.day == day || (pack.day == 5 && day >= 5);
        // Judged by the name of the pack and not by the goods in it.
        const bool isMana = name.find("mana") != std::string::npos;
        if (isOfDay && !(withoutMana && isMana))
            candidates.push_back(&pack);
    }
    return drawPack(candidates);
}

BonusPack* CommodityManager::pickSurprise()
{
    std::vector<BonusPack*> chests;
    for (auto& [name, pack] : bonusPacks)
        if (name.starts_with("surprise_chest"))
            chests.push_back(&pack);

    // Without any chest the surprise is an ordinary pack of the fifth day, again without mana.
    if (chests.empty())
        return pickRandomBonusPack(5, true);

    BonusPack* const drawn = drawPack(chests);
    // When the draw by chance yields nothing, one of the chests is picked without looking at
    // chances.
    return drawn ? drawn : pickRandom(chests);
}

BonusPack* CommodityManager::addBonusPack(const std::string& jsonText)
{
    BonusPack pack;
    pack.loadFromJson(jsonText);
    return addBonusPack(std::move(pack));
}

BonusPack* CommodityManager::addBonusPack(BonusPack pack)
{
    // The name has to be read before the pack is moved away. An existing pack is overwritten in
    // its place, so pointers to it stay valid and see the new content.
    BonusPack& place = bonusPacks[pack.name];
    place = std::move(pack);
    return &place;
}

void CommodityManager::removeBonusPack(const std::string& name)
{
    // Pointers to this pack are dead afterwards. An unknown name changes nothing.
    bonusPacks.erase(name);
}

std::string CommodityManager::amountsToJson() const
{
    JsonDocument document;
    // The map is sorted, so the names are added in alphabetical order. For goods with an end time
    // the number is 1 or 0 and not the hours left.
    for (const auto& [name, commodity] : commodities)
        document.getOrCreateChild(name, JsonInt).setInt(commodity->getAmount());
    return document.toString();
}

Commodity* findCommodity(const std::string& name)
{
    // Callers may ask before a manager exists and get the same null as for an unknown name.
    const CommodityManager* goods = getCommodities();
    return goods ? goods->getCommodity(name) : nullptr;
}

BonusPack* findBonusPack(const std::string& name)
{
    CommodityManager* goods = getCommodities();
    return goods ? goods->getBonusPack(name) : nullptr;
}
