/*
 * Swaps two icons depending on whether a commodity is in stock, and hides the whole item when the
 * commodity isn't found. The stock is read on appearance and at each change event, while the flash
 * event only plays an animation, and only if its data is this item's commodity name.
 */
#include "playfield/statusbar/StatusBarItem.h"

#include "core/Xml.h"
#include "goods/CommodityManager.h"
#include "ui/animation/AnimationController.h"

void StatusBarItem::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    commodity = getXmlAttribute(element, "commodity", commodity);
}

void StatusBarItem::willAppear()
{
    Widget::willAppear();
    refresh();
    hearWhileShown({"commodity_cgf_changed", "event_statusbar_item_flash"});
}

bool StatusBarItem::onEvent(const Event& event)
{
    // Not filtered by commodity: whichever one changed, the item looks up its own again.
    if (event.name == "commodity_cgf_changed")
        refresh();
    else if (const auto* name = event.data.as<std::string>(); name && *name == commodity)
        if (auto* flash = findChildOf<AnimationController>("flash"))
            flash->play(true);
    return false;
}

void StatusBarItem::refresh()
{
    const Commodity* good = findCommodity(commodity);
    setVisible(good != nullptr);
    if (!good)
        return;

    const bool isOn = good->getAmount() != 0;
    setChildVisible("icon_on", isOn);
    setChildVisible("icon_off", !isOn);
}
