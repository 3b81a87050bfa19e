#include "shop/items/ShopShelf.h"

#include "core/Xml.h"

#include <algorithm>

// A card that comes and goes may stand in a widget that decides about it.
static bool isOnOffer(const Widget& card)
{
    const WidgetList& parts = card.getChildren();
    return card.isVisible() && (parts.empty() || std::ranges::any_of(parts, &Widget::isVisible));
}

void ShopShelf::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    ScrollView::loadFromXml(basePath, element);
    autoLayout = false;
    cardWidth = static_cast<float>(getXmlAttributeInt(element, "item_width"));
    gap = pointFromString(getXmlAttribute(element, "spring"));
    if (cardWidth <= 0)
        return;    // it is the list that is read, not the place where it stands

    const bool hasMiddleColumn = static_cast<int>((getRect().width + gap.x) / (cardWidth + gap.x)) % 2 == 1;
    arrowOffset = hasMiddleColumn ? (cardWidth + gap.x) / 2 : 0;    // between two prices
    fitToChildren(true);
}

bool ShopShelf::fitToChildren(bool visibleOnly)
{
    ofPoint place;
    for (Widget* const card : getChildren())
    {
        if (cardWidth <= 0)
            break;
        if (!isOnOffer(*card))
        {
            card->setPositionXY(0, 0);    // where it doesn't make the list longer
            continue;
        }
        const float height = card->getRect().height;
        if (place.x + cardWidth > getRect().width)
            place = {0, place.y + height + gap.y, 0};
        card->setRect({place.x, place.y, cardWidth, height});
        place.x += cardWidth + gap.x;
    }
    return ScrollView::fitToChildren(visibleOnly);
}
