#include "shop/purchases/InAppProduct.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/JsonDocument.h"
#include "goods/CommodityManager.h"
#include "shop/offers/AutoAction.h"
#include "shop/purchases/InAppManager.h"

InAppProduct::Bonus InAppProduct::getBonus() const
{
    if (storeId.find("inappStarterKit") != std::string::npos && !isStarterKitAvailable())
        return {};

    const JsonDocument settings(config().getString(inAppName));
    if (BonusPack* const pack = findBonusPack(settings.child("bonus").asString()))
        return {pack, settings.child("bonusEndTime").asInt()};

    const AutoAction* const actions = getAutoAction();
    const AutoAction::ActionData* const action = actions ? actions->findAction(storeId) : nullptr;
    if (!action)
        return {};
    return {findBonusPack(action->getBonusPackName()), action->getEndTime()};
}
