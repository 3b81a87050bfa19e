/*
 * Fills the numbered slots with icons and tells which of them a dragged copy covers. makeIcon()
 * gives an element with a count an ElementImage and any other a plain JImage. findElementUnder()
 * relies on that difference to leave the empty places out.
 */
#include "playfield/landscape/GroupLandscapeWidgetElements.h"

#include "game/widgets/CoveredElement.h"
#include "game/widgets/ElementImage.h"
#include "playfield/landscape/BaseGroupLandscapeGameWidget.h"

void GroupLandscapeWidgetElements::buildElements()
{
    Widget* container = findChild("elements_placeholder", true);
    if (!container)
        return;
    for (size_t i = 0; i < getElementList().size(); ++i)
    {
        const std::string slotName = std::to_string(i);
        Widget* slot = container->findChild(slotName, true);
        // Ends at the first missing slot: with slots 0 to 2, a fourth element gets no icon.
        if (!slot)
            return;
        addImage(*slot, makeIcon(*getElementList()[i], slotName));
    }
}

std::unique_ptr<Widget> GroupLandscapeWidgetElements::makeIcon(const Game::ElementInfo& element,
                                                               const std::string& slot)
{
    if (element.count != 0)
    {
        auto icon = std::make_unique<ElementImage>(&element, element.name + slot);
        icon->setDelegate(delegate.get());
        return icon;
    }

    auto icon = std::make_unique<JImage>("empty" + slot);
    if (const auto* pattern = findChildOf<JImage>("empty"))
        icon->setImagePath(pattern->imagePath);
    icon->fitToImage(true);
    return icon;
}

BaseElementImage* GroupLandscapeWidgetElements::findElementUnder(Widget* copy, float& ratio)
{
    std::vector<BaseElementImage*> icons;
    for (Widget* widget : getImages())
        if (auto* icon = dynamic_cast<ElementImage*>(widget))
            icons.push_back(icon);
    // Cleared first, so that an old value of the caller's can't pass for an overlap.
    ratio = 0;
    return findCoveredElement(*copy, icons, &ratio);
}
