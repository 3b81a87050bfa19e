#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

class Commodity;

// "CommodityQuantity": how much of a good the player has, in the text "value". <CommodityQuantity commodity="hint1">
class CommodityQuantity : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;    // "commodity_cgf_changed"

private:
    void refresh();

    const Commodity* commodity = nullptr;
};
