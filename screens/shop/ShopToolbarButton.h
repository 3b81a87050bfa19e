#pragma once

#include "core/EventDispatcher.h"
#include "progression/ToolbarButton.h"

// "ShopToolbarButton": leads to the shop, and shows the player's mana in its child "price_tag".
class ShopToolbarButton : public ToolbarButton, public EventListener
{
public:
    using ToolbarButton::ToolbarButton;
    void willAppear() override;
    bool onEvent(const Event& event) override;    // "commodity_cgf_changed", "e_change_active_user"

private:
    void refresh();
};
