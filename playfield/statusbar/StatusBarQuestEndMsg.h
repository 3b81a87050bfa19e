#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "StatusBarQuestEndMsg": what the script of a quest has to say at its end, in the child "text"; until then the child
// "progress".
class StatusBarQuestEndMsg : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    bool onEvent(const Event& event) override;    // "game_status_change"

private:
    void refresh();
};
