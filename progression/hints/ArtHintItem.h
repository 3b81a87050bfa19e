#pragma once

#include "core/EventDispatcher.h"
#include "ui/widgets/JButton.h"

#include <string>

class Commodity;

// "ArtHintItem": one kind of hint with what is left of it. The screen that offers it hears of the player's choice by
// "event_artifact_use_hint" with the name of the good, or "event_artifact_need_buy_hint".
// <ArtHintItem commodity="hint1" desc="SHOP_HINT1_LONG">
// Children, of which any may be missing: the buttons "use", "use_d" (shown while there is none) and "buy"; the texts
// "desc", "remain" and, until the next one comes, "timer" in place of "text"; the progress "bar"; "use_disable" and
// "border_disable" are only shown while there is none, "border_enable" while there is one or one is on its way.
class ArtHintItem : public Widget, public JButtonDelegate, public EventListener
{
public:
    using Widget::Widget;

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void didDisappear() override;
    void update(double elapsedMs) override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;

private:
    void refresh();
    void showRecharge(int64_t remaining, int64_t interval);
    void show(const std::string& child, bool visible);
    void write(const std::string& child, bool isKey, const std::string& text);

    std::string commodityName;
    std::string description;
    Commodity* commodity = nullptr;
};
