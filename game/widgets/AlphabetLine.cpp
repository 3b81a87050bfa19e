/*
 * Builds a row of icons from left to right until the list's width is used up; the row's own width,
 * updated after an icon is added, tells where the next one starts.
 */
#include "game/widgets/AlphabetLine.h"

#include "game/ElementImagesManager2.h"
#include "game/widgets/AlphabetWidget.h"

#include <algorithm>

bool AlphabetLine::tryPlaceItem(const Game::ElementInfo& element, std::vector<ElementImage*>& items)
{
    const ElementImagesManager2* images = getElementImages();
    const float start = getChildren().empty() || !list ? 0 : getBounds().width + list->gap;
    // An exact fit is allowed: with icons of 120 and no gap, a list of 360 takes a third at 240
    // and refuses a fourth.
    if (!list || !images || list->getBounds().width < start + images->getIconWidth())
        return false;

    auto icon = std::make_unique<ElementImage>(&element, element.name);
    icon->setDelegate(list);
    items.push_back(icon.get());
    adopt(std::move(icon));
    fitToChildren(false);
    return true;
}

bool AlphabetLine::fitToChildren(bool)
{
    float x = 0, height = 0;
    for (Widget* icon : getChildren())
    {
        if (x > 0 && list)
            x += list->gap;
        icon->setPositionXY(x, 0);
        x += icon->getRect().width;
        height = std::max(height, icon->getRect().height);
    }
    setRect({getRect().x, getRect().y, x, height});
    return true;
}
