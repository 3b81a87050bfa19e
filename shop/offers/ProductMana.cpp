#include "shop/offers/ProductMana.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/JsonDocument.h"
#include "goods/CommodityManager.h"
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
