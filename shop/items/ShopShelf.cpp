#include "shop/items/ShopShelf.h"

#include "core/Xml.h"

void ShopShelf::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    ScrollView::loadFromXml(basePath, element);
    autoLayout = false;
    const auto width = static_cast<float>(getXmlAttributeInt(element, "item_width"));
    const ofPoint gap = pointFromString(getXmlAttribute(element, "spring"));
    if (width <= 0)
        return;    // it is the list that is read, not the place where it stands

    ofPoint place;
    for (Widget* const item : getChildren())
    {
        const float height = item->getRect().height;
        if (place.x + width > getRect().width)
            place = {0, place.y + height + gap.y, 0};
        item->setRect({place.x, place.y, width, height});
        place.x += width + gap.x;
    }
    const bool hasMiddleColumn = static_cast<int>((getRect().width + gap.x) / (width + gap.x)) % 2 == 1;
    arrowOffset = hasMiddleColumn ? (width + gap.x) / 2 : 0;    // between two prices
}
