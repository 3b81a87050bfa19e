#pragma once

#include "core/EventDispatcher.h"
#include "core/JsonDocument.h"
#include "goods/ManaSale.h"
#include "ui/Widget.h"

#include <string>

class Commodity;

// "MiniShop": sells a good on request, wherever it stands: <MiniShop event="e_need_key"/>, and then "e_need_key" with
// {"commodity": "key", "qty": 2, "msg": "KEY_OFFER"}. Without "qty" it sells as much as the shop does at once.
class MiniShop : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;
    void offer(const JsonDocument& request);

private:
    void handOver(Commodity& good, uint32_t quantity);

    std::string requestEvent;
    ManaSale sale;
    bool isAsking = false;    // the player thinks about one offer at a time
};
