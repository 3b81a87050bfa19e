/*
 * Reads a pack of goods from XML or JSON, writes it as JSON and gives its goods to the player.
 * Both loaders pass their items through addItem, which looks the names up in the CommodityManager,
 * so that manager must exist and know its goods before a pack is loaded. The items only borrow
 * their Commodity pointers; the manager owns the goods and has to outlive the pack.
 */
#include "goods/BonusPack.h"

#include "core/JsonDocument.h"
#include "core/Xml.h"
#include "goods/CommodityManager.h"

#include <algorithm>

// Some goods are not known in every kind of the game, and nothing can't be given.
void BonusPack::addItem(const std::string& commodityName, int amount, bool showAmount)
{
    Commodity* commodity = getCommodities()->getCommodity(commodityName);
    // Negative amounts are kept: apply skips them, but getAmount still reports them.
    if (commodity && amount != 0)
        items.push_back({commodity, amount, showAmount});
}

void BonusPack::loadFromXml(const TiXmlElement* element)
{
    name = getXmlAttribute(element, "name");
    stat = getXmlAttribute(element, "stat");
    header = getXmlAttribute(element, "header");
    text = getXmlAttribute(element, "text");
    day = getXmlAttributeInt(element, "day");
    chance = getXmlAttributeInt(element, "chance");
    // Both flags are on unless the file sets them to 0, so an entry without them makes a
    // consumable pack that is applied.
    consumable = getXmlAttributeInt(element, "consumable", 1) != 0;
    needApply = getXmlAttributeInt(element, "needApply", 1) != 0;

    // Items are appended to those already there, so a pack should be loaded once, while it is
    // still empty.
    for (auto* item : getXmlChildren(element, "Commodity"))
        addItem(getXmlAttribute(item, "name"), getXmlAttributeInt(item, "amount"),
                getXmlAttributeInt(item, "show_amount", 1) != 0);
}

// A missing flag counts as true, which matches the default of 1 in loadFromXml. Only a flag that
// is present can switch something off.
static bool getFlag(JsonNodeRef object, const std::string& name)
{
    const JsonNodeRef flag = object.child(name);
    return !flag || flag.asBool();
}

void BonusPack::loadFromJson(const std::string& json)
{
    const JsonDocument document(json);
    const JsonNodeRef root = document.root();
    name = root.child("name").asString();
    stat = root.child("stat").asString();
    header = root.child("header").asString();
    text = root.child("text").asString();
    day = static_cast<int>(root.child("day").asInt());
    chance = static_cast<int>(root.child("chance").asInt());
    consumable = getFlag(root, "consumable");
    needApply = getFlag(root, "needApply");

    for (const JsonNodeRef item : root.child("items").children())
        addItem(item.child("name").asString(), static_cast<int>(item.child("amount").asInt()),
                getFlag(item, "showAmount"));
}

std::string BonusPack::toJson() const
{
    JsonDocument document;
    document.getOrCreateChild("name", JsonString).setString(name);
    document.getOrCreateChild("stat", JsonString).setString(stat);
    document.getOrCreateChild("header", JsonString).setString(header);
    document.getOrCreateChild("day", JsonInt).setInt(day);
    document.getOrCreateChild("chance", JsonInt).setInt(chance);
    document.getOrCreateChild("needApply", JsonBool).setBool(needApply);
    document.getOrCreateChild("text", JsonString).setString(text);

    const JsonNodeRef list = document.getOrCreateChild("items", JsonArray);
    for (const BonusPackItem& item : items)
    {
        const JsonNodeRef entry = list.getOrCreateChild("", JsonObject);
        // The name stands in for the pointer, and addItem turns it back into a good when the text
        // is loaded. The pointer needs no check, because addItem lets no null in.
        entry.getOrCreateChild("name", JsonString).setString(item.commodity->info.name);
        entry.getOrCreateChild("amount", JsonInt).setInt(item.amount);
        entry.getOrCreateChild("showAmount", JsonBool).setBool(item.showAmount);
    }
    return document.toString();
}

void BonusPack::apply(bool bought) const
{
    // The check also guards the cast below: -5 would turn into 4294967291 as an unsigned amount.
    for (const BonusPackItem& item : items)
        if (item.amount > 0)    // packs of discounts have negative ones
            item.commodity->add(static_cast<uint32_t>(item.amount), bought);
}

int BonusPack::getAmount(const std::string& commodityName) const
{
    // The first item of that name counts. For a good listed twice, with 2 and 3, this gives 2,
    // while apply adds both.
    const auto item = std::ranges::find(items, commodityName, [](const auto& i) { return i.commodity->info.name; });
    return item == items.end() ? 0 : item->amount;
}
