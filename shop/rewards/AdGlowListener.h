#pragma once

#include "core/EventDispatcher.h"

// Turns an advertisement that the player has watched into light: "event_ad_glow_return" with "glow:" and a number of
// reactions.
class AdGlowListener : public EventListener
{
public:
    AdGlowListener();
    bool onEvent(const Event& event) override;
};
