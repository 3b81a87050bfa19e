#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class Commodity;
class Label;

// "ManaWidget": the player's mana in the child "value", which blinks in its property "flash_color" when there is more.
// "icon" keeps beside the number where that stands at one side, and "glow" behind it.
class ManaWidget : public Widget, public EventListener
{
public:
    explicit ManaWidget(const std::string& name = "");

    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;    // "commodity_cgf_changed", "blink_mana", "update_mana_widget"

private:
    void refresh();
    void placeImages(const Label& value, float textWidth);

    const Commodity* mana;
};
