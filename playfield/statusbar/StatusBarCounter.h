#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"
#include "ui/widgets/BlinkEffect.h"

class Label;

// How much the player has found, and how much there is, in the child "value". `alias` is the key of the text around the
// two numbers. "event_update_statusbar" counts anew and makes the first number blink.
class StatusBarCounter : public Widget, public EventListener
{
public:
    using Widget::Widget;

    virtual void refresh() = 0;    // counts anew

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

protected:
    virtual BlinkEffect& getBlink() = 0;    // of all counters of this kind
    void showCounts(int newShown, int newTotal);

private:
    void formatText();

    Label* valueLabel = nullptr;    // a child
    std::string alias;
    int shown = 0;
    int total = 0;
};

// "StatusBarElements": elements of the main games
class StatusBarElements : public StatusBarCounter
{
public:
    using StatusBarCounter::StatusBarCounter;
    void refresh() override;

protected:
    BlinkEffect& getBlink() override;
};

// "StatusBarGroups": groups of the current game and of those that belong together with it
class StatusBarGroups : public StatusBarCounter
{
public:
    using StatusBarCounter::StatusBarCounter;
    void refresh() override;

protected:
    BlinkEffect& getBlink() override;
};
