#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "AdditionalControll": shows one of its children "add_pentagram_rm", "add_bonuspack_rm" and "add_bonuspack", which the
// setting "social_net_additional_commodity" names. Whoever has the everlasting light isn't offered it again.
class AdditionalControll : public Widget, public EventListener
{
public:
    using Widget::Widget;
    void willAppear() override;
    bool onEvent(const Event& event) override;    // "event_inapp_buy"

private:
    void choose(bool hasLight);
};
