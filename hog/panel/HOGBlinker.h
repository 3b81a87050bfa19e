#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

#include <vector>

// "HOGBlinker": whoever below it has an animation "blink" and asks for it with "e_blink_add" plays it in turn, one at a
// time. The animation ends with "e_blink_finish".
class HOGBlinker : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    void addTarget(Widget* widget);
    void removeTarget(Widget* widget);
    void blinkNext();
    void startBlink(Widget& widget);

    std::vector<WidgetPointer<Widget>> targets;
    WidgetPointer<Widget> current;
};
