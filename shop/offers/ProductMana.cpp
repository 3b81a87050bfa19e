#include "shop/offers/ProductMana.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "goods/CommodityManager.h"
#include "shop/purchases/PriceText.h"
#include "ui/widgets/Label.h"

std::string findPackName(const std::string& inAppName, const std::string& member)
{
    return JsonDocument(config().getString(inAppName)).child(member).asString();
}

uint32_t getPackMana(const std::string& name)
{
    const BonusPack* const pack = findBonusPack(name);
    return pack ? pack->getAmount("mana") : 0;
}

void showPackMana(Label* label, const std::string& pack)
{
    if (label && findBonusPack(pack))
        label->setText(false, std::to_string(getPackMana(pack)));
}

uint32_t computeOldPrice(const StoreProduct* offer, const StoreProduct* base)
{
    const BonusPack* const offered = offer ? findBonusPack(offer->storeId) : nullptr;
    const BonusPack* const usual = base ? findBonusPack(base->storeId) : nullptr;
    if (!offered || !usual || offered->items.empty() || usual->items.empty())
        return 0;
    return static_cast<uint32_t>(int64_t{offered->items[0].amount} * priceToNumber(*base) / usual->items[0].amount);
}
