#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

#include <cstdint>
#include <string>

class Label;

// Widgets that show what is sold for money only while it is.

bool setStarterKitBought();
bool isNoAdsOfferAvailable();

// Looks anew at what is on sale when the player has bought something.
class OfferControl : public Widget, public EventListener
{
public:
    using Widget::Widget;
    void willAppear() override;
    bool onEvent(const Event& event) override;

protected:
    virtual void refresh() = 0;
};

// "ShowStarterKit": shows its child "inappStarterKit" while the starter kit is on sale, and its other children after.
class StarterKitControl : public OfferControl
{
    void refresh() override;
};

// "ShowNoAds": shows itself until the player has bought "inappNoAds".
class NoAdsInappControl : public OfferControl
{
    void refresh() override;
};

// "StarterKitTimer": how long the starter kit is still on sale, in the text "time".
class StarterKitTimer : public Widget
{
public:
    using Widget::Widget;
    void willAppear() override;
    void update(double elapsedMs) override;

private:
    Label* time = nullptr;
    int64_t shownLeft = -1;
};

// "WidgetArrange": lays the children of another widget out in rows, and shows "is_action" on those that bring a bonus
// at the moment and "default" on the others. <WidgetArrange container="packs" spring="12,12"/>
class WidgetArrange : public Widget, public EventListener
{
public:
    explicit WidgetArrange(const std::string& name = "");
    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    bool onEvent(const Event& event) override;

private:
    void arrange();
    static void updateActionMarker(Widget& item);

    std::string containerName;
    ofPoint spring;    // the gaps
};
