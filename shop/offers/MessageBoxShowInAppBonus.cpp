#include "shop/offers/MessageBoxShowInAppBonus.h"

#include "core/Config.h"
#include "core/Strings.h"
#include "game/state/GameFlow.h"
#include "goods/BonusPack.h"
#include "goods/CommodityMana.h"
#include "shop/offers/MessageBoxX2.h"
#include "shop/purchases/InAppManager.h"
#include "ui/widgets/Label.h"

namespace
{
// "inapp4" before "inapp3", and both before all other names
int getRank(const std::string& inAppName)
{
    const std::string prefix = "inapp";
    bool isWhole = false;
    const uint32_t number = inAppName.starts_with(prefix) ? stringToUInt(inAppName.substr(prefix.size()), &isWhole) : 0;
    return isWhole && number < 20 ? static_cast<int>(number) : -1;
}

const InAppProduct* findBestBonus()
{
    const InAppManager* const products = getInApps();
    const InAppProduct* best = nullptr;
    if (!products)
        return nullptr;
    for (const InAppProduct& product : products->getProducts())
        if (product.getBonus().pack && (!best || getRank(product.inAppName) > getRank(best->inAppName)))
            best = &product;
    return best;
}
}

bool shouldShowInAppBonusBox()
{
    if (!config().getBool("messagebox_inapp_bonus_show") || !gameFlow() || hasUnlimitedMana())
        return false;
    const InAppProduct* const product = findBestBonus();
    if (!product)
        return false;
    const BonusPack* const pack = product->getBonus().pack;
    const bool isStarterKit = pack->name.find("tarter") != std::string::npos;
    return gameFlow()->getMainGameProgress().mainGame >= (isStarterKit ? 15 : 8) &&
           (pack->getAmount("mana") || pack->getAmount("gray") || pack->getAmount("dotted"));
}

MessageBoxShowInAppBonus::MessageBoxShowInAppBonus() : JMessageBox("message_box/message_box_inapp_bonus.xml") {}

// The layout has a child for each mixture of goods: "101" for dotted frames and mana.
void MessageBoxShowInAppBonus::willAppear()
{
    JMessageBox::willAppear();
    const InAppProduct* const product = findBestBonus();
    const BonusPack* const pack = product ? product->getBonus().pack : nullptr;
    const auto amountOf = [pack](const char* good) { return pack ? pack->getAmount(good) : 0; };
    const int mana = amountOf("mana"), gray = amountOf("gray"), dotted = amountOf("dotted");
    Widget* const mixture = findChild(formatString("%d%d%d", dotted != 0, gray != 0, mana != 0), true);
    if (mixture)
    {
        mixture->setVisible(true);
        mixture->setConditionVisible(true);
        const std::pair<const char*, std::string> texts[] = {{"mana_amount", intToString(mana)},
                                                             {"mana_amount_shadow", intToString(mana)},
                                                             {"gray_time", intToString(gray) + "h"},
                                                             {"dotted_time", intToString(dotted) + "h"}};
        for (const auto& [name, text] : texts)
            setChildText(*mixture, name, false, text);
    }
    setButtonDelegate(this, true);
}

void MessageBoxShowInAppBonus::buttonClicked(JButton* button)
{
    JMessageBox::buttonClicked(button);
    close();
    if (result == Closed)
        return;
    const InAppProduct* const product = findBestBonus();
    openBankAt(product ? product->inAppName : "");
}
