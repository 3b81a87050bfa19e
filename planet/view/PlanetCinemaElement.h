#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "PlanetCinemaElement": names what the planet shows just now, in its child "element".
class PlanetCinemaElement : public Widget, public EventListener
{
public:
    using Widget::Widget;
    void willAppear() override;
    bool onEvent(const Event& event) override;
};
