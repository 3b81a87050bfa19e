/*
 * Copies the element named by each show event into the child picture. Without element data or that
 * child, the event leaves the widget as it is.
 */
#include "planet/view/PlanetCinemaElement.h"

#include "game/widgets/ElementImage.h"

void PlanetCinemaElement::willAppear()
{
    Widget::willAppear();
    hearWhileShown({"e_planet_cinema_show_element"});
}

bool PlanetCinemaElement::onEvent(const Event& event)
{
    const auto* const shown = event.data.as<LogicElementInfo>();
    auto* const image = findChildOf<ElementImage>("element");
    if (shown && image)
    {
        const int ownLook = 6;
        image->setFrameKind(ownLook);
        image->setElementName(shown->name);
        image->refresh();
    }
    return false;
}
