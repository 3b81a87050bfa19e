#include "shop/rewards/ShopBonusMessageBox.h"

#include "core/EventDispatcher.h"
#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "goods/CommodityDisableRepetitions.h"
#include "ui/widgets/Label.h"

#include <algorithm>

namespace
{
const char* const appearances[] = {"play_pos_1_anim", "play_pos_2_anim", "play_pos_3_anim"};
constexpr int placeCount = 3;

// What a good is to the player, who may have never had one.
std::string describe(const BonusPackItem& item)
{
    const CommodityInfo& info = item.commodity->info;
    const std::string forSomeHours = "SHOP_" + toUpper(info.name) + "_DESC_2";
    if (item.commodity->worksForHours())
        return formatString(localizedText(forSomeHours), std::to_string(item.amount));
    return localizedText(info.shortDesc);
}

std::string tellAmount(const BonusPackItem& item)
{
    const bool isCounted =
        !item.commodity->worksForHours() && !dynamic_cast<const CommodityDisableRepetitions*>(item.commodity);
    return isCounted && item.showAmount && item.amount != -1 ? std::to_string(item.amount) : "";
}
}

ShopBonusMessageBox::ShopBonusMessageBox(const std::string& layoutFile)
    : JMessageBox(layoutFile.empty() ? "message_box/message_box_shop_bonus.xml" : layoutFile)
{
}

void ShopBonusMessageBox::setContents(const BonusPack* bought, const BonusPack* bonus, const std::string& messageKey)
{
    isBought = bought != nullptr;
    isUnlimited = bought && bought->name == "mana_unlimited";
    pack.reset();
    if (bought)
        pack = *bought;
    else if (bonus)
        pack = *bonus;
    if (bought && bonus)
        merge(*bonus);

    const std::string header = !bought && bonus ? localizedText(bonus->header) : "";
    message = (header.empty() ? "" : header + "\n") + localizedText(messageKey);
    if (int mana = bonus ? bonus->getAmount("mana") : 0; mana > 0)
        sendEvent("event_mana_bonus_received", this, &mana);
}

void ShopBonusMessageBox::merge(const BonusPack& bonus)
{
    for (const BonusPackItem& item : bonus.items)
    {
        const auto same = std::ranges::find(pack->items, item.commodity, &BonusPackItem::commodity);
        if (same != pack->items.end())
            same->amount += item.amount;
        else
            pack->items.push_back(item);
    }
}

void ShopBonusMessageBox::giveGoods() const
{
    if (pack && pack->needApply)
        pack->apply(isBought);
}

void ShopBonusMessageBox::willAppear()
{
    JMessageBox::willAppear();
    setChildText(*this, "message", false, message);
    Widget* const content = findChild("bonus_content", true);
    if (!content)
        return;
    content->setChildVisible("pos_unlim", isUnlimited);
    showPositions(*content);
}

void ShopBonusMessageBox::showPositions(Widget& content)
{
    sendEvent(appearances[0], this);
    const int count = pack && !isUnlimited ? static_cast<int>(pack->items.size()) : 0;
    auto* const only = content.findChildOf<JImage>("pos_only");
    const bool isAlone = only && count == 1;
    if (only)
        only->setVisible(isAlone);
    if (isAlone)
        fillPosition(*only, pack->items.front());
    fitWindow(content, std::min(count, placeCount));

    const float step = content.getRect().height / (count + 1);
    for (int number = 1; number <= placeCount; ++number)
    {
        const std::string name = "pos_" + std::to_string(number);
        auto* const place = content.findChildOf<JImage>(name);
        if (!place)
            continue;
        place->setVisible(number <= count && !isAlone);
        if (number > count)
            continue;

        place->setPositionXY(place->getRect().x, number * step - place->getRect().height / 2);
        sendEvent(appearances[number - 1], this);
        fillPosition(*place, pack->items[number - 1]);
    }
}

void ShopBonusMessageBox::fillPosition(JImage& place, const BonusPackItem& item)
{
    place.setImagePath(item.commodity->info.icon);
    if (auto* const label = dynamic_cast<Label*>(place.findChild("pos_desc")))
        label->setText(false, describe(item));
    if (auto* const label = dynamic_cast<Label*>(place.findChild("pos_amount")))
        label->setText(false, tellAmount(item));
}

// As the layout has it, there is room for one thing.
void ShopBonusMessageBox::fitWindow(Widget& content, int count)
{
    const float row = ofToFloat(getPropertyOr(&content, "row_height", "0"));
    Widget* const window = findChild("window");
    if (row <= 0 || !window)
        return;

    const float margins = 12;
    window->setChildVisible("glow", count <= 1);
    fitPart(*window, count > 1 ? count * row + margins : window->getOriginalRect().height);
    ofRectangle size = content.getRect();
    size.height = (count + 1) * row;
    content.setRect(size);
}
