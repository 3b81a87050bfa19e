/*
 * Keeps the mana amount on the button current: it is read when the button appears and again at
 * each event heard while it is shown, whatever the event carries.
 */
#include "screens/shop/ShopToolbarButton.h"

#include "core/Strings.h"
#include "goods/CommodityManager.h"
#include "ui/widgets/PriceTag.h"

void ShopToolbarButton::willAppear()
{
    ToolbarButton::willAppear();
    refresh();
    hearWhileShown({"commodity_cgf_changed", "e_change_active_user"});
}

bool ShopToolbarButton::onEvent(const Event&)
{
    refresh();
    return false;
}

void ShopToolbarButton::refresh()
{
    const Commodity* const mana = findCommodity("mana");
    // Without the tag or the commodity the text stays as it was.
    if (auto* const tag = findChildOf<PriceTag>("price_tag", false); tag && mana)
        tag->setText(false, groupDigits(mana->getAmount()));
}
