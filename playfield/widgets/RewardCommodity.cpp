/*
 * Counts an event and adds goods to a commodity when the count reaches `period`. The count is read
 * from the config on appearing and written back after each event, so it goes on where it stopped;
 * events are heard only between appearing and disappearing.
 */
#include "playfield/widgets/RewardCommodity.h"

#include "core/Config.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityManager.h"

void RewardCommodity::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    commodity = getXmlAttribute(element, "commodity", commodity);
    event = getXmlAttribute(element, "event", event);
    quantity = getXmlAttributeInt(element, "qty", quantity);
    period = getXmlAttributeInt(element, "num", period);
    // Widgets with the same commodity and event share one count, "reward_mana_e_done_count" for
    // example.
    countKey = formatString("reward_%s_%s_count", commodity, event);
}

void RewardCommodity::willAppear()
{
    Widget::willAppear();
    count = config().getSignedInt(countKey);
    // A stored count may already be enough, for instance after `num` was lowered.
    giveWhenDue();
    EventDispatcher::instance().subscribe(event, this);
}

void RewardCommodity::willDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::willDisappear();
}

bool RewardCommodity::onEvent(const Event&)
{
    ++count;
    giveWhenDue();
    return false;
}

void RewardCommodity::giveWhenDue()
{
    if (period != 0 && count >= period)
    {
        Commodity* good = getCommodities()->getCommodity(commodity);
        if (good && quantity > 0)
            good->add(quantity, false);
        count = 0;
    }
    config().setSignedInt(countKey, count);
}
