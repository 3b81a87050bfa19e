#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class CommodityFrame;

// "FrameItemTimer": how long a good with an end time still works, in the child "time"; nothing once it has run out.
// <FrameItemTimer commodity="luck" event="commodity_cgf_changed"/>
class FrameItemTimer : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    void refresh();

    std::string commodityName;
    std::string eventName;
    const CommodityFrame* commodity = nullptr;
    bool running = false;
};
