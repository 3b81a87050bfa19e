#include "shop/bonuses/FreeMana.h"

#include "core/Application.h"
#include "shop/bonuses/BonusScrollList.h"
#include "shop/rewards/MessageBoxFortune.h"

std::string findFreeManaScreen()
{
    const std::string shown = Application::instance()->getCurrentLayoutName();
    if (shown != "ShopGifts" && isFreeBonusWaiting())
        return "ShopGifts";
    return shown != "Fortune" && isFreeSpinWaiting() ? "Fortune" : "";
}
