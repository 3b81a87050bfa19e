/*
 * Shows the time a good has left and hides the text when there is none. On appearing it looks the
 * good up by name, and refresh() decides from the indicator whether a countdown runs; an event
 * sent by that good makes it decide again. While `running` is set, update() rewrites the text from
 * the end time and the clock.
 */
#include "playfield/widgets/FrameItemTimer.h"

#include "core/Clock.h"
#include "core/FormatTime.h"
#include "core/Xml.h"
#include "goods/CommodityFrame.h"
#include "goods/CommodityManager.h"
#include "ui/widgets/Label.h"

void FrameItemTimer::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    commodityName = getXmlAttribute(element, "commodity", commodityName);
    eventName = getXmlAttribute(element, "event", eventName);
}

void FrameItemTimer::willAppear()
{
    Widget::willAppear();
    const CommodityManager* goods = getCommodities();
    // An unknown name, or a good that is no CommodityFrame, gives null, which refresh() treats as
    // hidden.
    commodity = goods ? dynamic_cast<const CommodityFrame*>(goods->getCommodity(commodityName)) : nullptr;
    refresh();
    hearWhileShown({eventName});
}

bool FrameItemTimer::onEvent(const Event& event)
{
    if (event.sender.as<Commodity>() == commodity)
        refresh();
    return false;
}

void FrameItemTimer::refresh()
{
    const int kind = commodity ? commodity->getIndicator().kind : CommodityIndicator::Hidden;
    running = kind == CommodityIndicator::Active || kind == CommodityIndicator::Full;
    setChildVisible("time", running);
}

void FrameItemTimer::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    auto* time = findChildOf<Label>("time");
    // `running` is set only when there is a commodity, so the pointer needs no check of its own
    // below.
    if (!running || !time)
        return;
    const int64_t left = commodity->getEndTime() - currentTime();
    // Once nothing is left the countdown stays off until refresh() turns it on again.
    running = left > 0;
    time->setVisible(running);
    if (running)
        time->setText(false, formatTime(left, time->getTextColor()));
}
