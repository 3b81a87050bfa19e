/*
 * Names a screen with something free, gifts before the wheel and never the one shown, or gives "".
 */
#include "shop/bonuses/FreeMana.h"

#include "shop/bonuses/BonusScrollList.h"
#include "shop/rewards/MessageBoxFortune.h"
#include "ui/Screens.h"

std::string FreeMana::findScreen() const
{
    const std::string shown = getCurrentLayoutName();
    if (shown != "ShopGifts" && isFreeBonusWaiting())
        return "ShopGifts";
    return shown != "Fortune" && isFreeSpinWaiting() ? "Fortune" : "";
}
