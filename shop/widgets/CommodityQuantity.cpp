/*
 * Writes the amount of one good when the widget appears and again at each change event. The good
 * is looked up once, while the layout loads.
 */
#include "shop/widgets/CommodityQuantity.h"

#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityManager.h"
#include "ui/widgets/Label.h"

void CommodityQuantity::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    commodity = findCommodity(getXmlAttribute(element, "commodity"));
}

void CommodityQuantity::willAppear()
{
    Widget::willAppear();
    refresh();
    hearWhileShown({"commodity_cgf_changed"});
}

bool CommodityQuantity::onEvent(const Event&)
{
    refresh();
    return false;
}

void CommodityQuantity::refresh()
{
    // Without a good the text stays as it was.
    if (commodity)
        setChildText(*this, "value", false, unsignedToString(commodity->getAmount()));
}
