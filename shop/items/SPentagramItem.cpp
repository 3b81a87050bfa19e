/*
 * Adds two things to a shop item that sells light: a text that tells how long it lasts, and a
 * question before a weaker one is bought. A "yes" to that question is just noted in isConfirmed;
 * the next update() then opens the usual purchase box, so two boxes follow one another.
 */
#include "shop/items/SPentagramItem.h"

#include "core/Config.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/widgets/Label.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr DialogTag weakerTag = 10;    // that of other boxes is the kind of indicator

uint32_t getLightPerReaction(const std::string& light)
{
    const char* const key = light == "light1"   ? "lightpower_inc_by_regular_new"
                            : light == "light2" ? "lightpower_inc_by_advanced_new"
                                                : "lightpower_off_d_inc_power";
    // At least 1, because the result is divided by.
    return std::max(config().getInt(key), 1u);
}
}

void SPentagramItem::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    // Has to come first: it sets commodityName, and its own text for "desc" is replaced below by
    // the one with the number filled in.
    ShopItem::loadFromXml(basePath, element);
    const std::string text = getXmlAttribute(element, "desc");
    auto* const description = findChildOf<Label>("description");
    if (text.empty() || !description)
        return;
    // Rounded down: a power of 100 at 8 per reaction lasts for 12.
    const uint32_t reactions = (config().getInt("lightpower_max_power") & 0xFF) / getLightPerReaction(commodityName);
    description->setText(false, formatString(localizedText(text), unsignedToString(reactions)));
}

bool SPentagramItem::isWeaker() const
{
    const std::string kind = "light";
    // "light1" is weaker while the setting is 3; "light3" is not, as equal kinds need no question.
    return commodityName.starts_with(kind) &&
           stringToUInt(commodityName.substr(kind.size())) < config().getInt("initgame_params_light_type");
}

void SPentagramItem::buttonClicked(JButton* button)
{
    if (button->getName() == "buy" && isWeaker())
        showMessageBox(this, weakerTag, "SHOP_CONFIRM_PURCHASE_WORST_PENTAGRAM", "MESSAGEBOX_YES", "MESSAGEBOX_NO");
    else
        ShopItem::buttonClicked(button);
}

void SPentagramItem::dialogClosed(Dialog* dialog, DialogTag tag)
{
    if (tag == weakerTag)
        isConfirmed = getAnswer(dialog) == JMessageBox::LeftButton;
    else
        ShopItem::dialogClosed(dialog, tag);
}

void SPentagramItem::update(double elapsedMs)
{
    ShopItem::update(elapsedMs);
    if (std::exchange(isConfirmed, false))
        offerPurchase();
}
