#include "planet/view/PlanetCinemaElement.h"

#include "game/widgets/ElementImage.h"

void PlanetCinemaElement::willAppear()
{
    Widget::willAppear();
    EventDispatcher::instance().subscribe("e_planet_cinema_show_element", this);
}

void PlanetCinemaElement::didDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::didDisappear();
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
