/*
 * Shows the mana with digits in groups, and moves the images beside it to fit the width of the
 * number. Events and an active blink lead to refresh, which writes the text in the current blink
 * colour and then calls placeImages. The blink is one object shared by all these widgets, so an
 * event that starts it colours each of them.
 */
#include "shop/widgets/ManaWidget.h"

#include "core/Strings.h"
#include "framework/ScalingFont.h"
#include "goods/CommodityManager.h"
#include "ui/Alignment.h"
#include "ui/Color.h"
#include "ui/widgets/BlinkEffect.h"
#include "ui/widgets/Label.h"

#include <cmath>

// All of them blink together.
static BlinkEffect& getBlink()
{
    static BlinkEffect blink;
    return blink;
}

ManaWidget::ManaWidget(const std::string& name) : Widget(name), mana(findCommodity("mana")) {}

void ManaWidget::willAppear()
{
    Widget::willAppear();
    refresh();
    hearWhileShown({"commodity_cgf_changed", "blink_mana", "update_mana_widget"});
}

void ManaWidget::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    getBlink().update(elapsedMs);
    // The colour changes with time during a blink, so the text has to be written again without any
    // event.
    if (getBlink().isActive())
        refresh();
}

bool ManaWidget::onEvent(const Event& event)
{
    const auto* value = findChildOf<Label>("value");
    if (event.name == "blink_mana" && value)
        getBlink().start(parseHexColor(getPropertyOr(value, "flash_color", ""), 0xFFFF0000));
    refresh();
    return false;
}

void ManaWidget::refresh()
{
    auto* value = findChildOf<Label>("value");
    if (!mana || !value)
        return;

    const std::string amount = groupDigits(mana->getAmount());
    const uint32_t color = getBlink().apply(value->getTextColor());
    value->noFormat = true;
    value->setText(false, formatString("{{color=%08x}}%s{{/color}}", color, amount));
    // Measured without the colour tags, which would make the number seem wider than it looks.
    if (const ScalingFont* font = value->getFont())
        placeImages(*value, std::trunc(font->stringWidth(amount)));
}

// With a value at x 10, 100 wide and right-aligned, a text of 40 and an icon of 20, the icon goes
// to 10 + 100 - 40 - 20 = 50. The middle of the glow is 20 from the right edge, at 90. With any
// other alignment than left or right the icon stays where it is.
void ManaWidget::placeImages(const Label& value, float textWidth)
{
    const ofRectangle& rect = value.getRect();
    const int side = value.alignment & AlignHorizontal;
    Widget* icon = findChild("icon", true);
    if (icon && side == AlignLeft)
        icon->setPositionXY(rect.x - icon->getRect().width, icon->getRect().y);
    else if (icon && side == AlignRight)
        icon->setPositionXY(rect.x + rect.width - textWidth - icon->getRect().width, icon->getRect().y);

    if (Widget* glow = findChild("glow", true))
        glow->setPositionXY(std::trunc(rect.x + rect.width - textWidth / 2) - glow->getRect().width / 2,
                            glow->getRect().y);
}
