#pragma once

#include "core/EventDispatcher.h"
#include "hog/scene/HOGItemSplineMover.h"

#include <memory>
#include <vector>

// "HOGFlyController": lies over the whole screen; what was found flies in it to the task. Hears "e_fly_item_start" and
// answers each landing with "e_fly_item_finish".
class HOGFlyController : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    void willDisappear() override;
    void didDisappear() override;    // what still flies then never lands
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    std::vector<std::unique_ptr<HOGItemSplineMover>> movers;
};
