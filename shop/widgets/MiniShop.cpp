/*
 * Turns a request event into a question about one good, and hands the good over when it is paid.
 * The chain runs from onEvent through offer to the ManaSale, whose callbacks lead back to handOver
 * and clear isAsking. Requests for unknown goods, or while a question is open, are dropped.
 */
#include "shop/widgets/MiniShop.h"

#include "core/JEvent.h"
#include "core/Strings.h"
#include "core/Xml.h"
#include "goods/CommodityManager.h"
#include "ui/Screens.h"

#include <algorithm>

void MiniShop::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    requestEvent = getXmlAttribute(element, "event", requestEvent);
}

void MiniShop::willAppear()
{
    Widget::willAppear();
    isAsking = false;
    hearWhileShown({requestEvent});
}

bool MiniShop::onEvent(const Event& event)
{
    if (const auto* const request = event.data.as<JsonDocument>())
        offer(*request);
    return false;
}

void MiniShop::offer(const JsonDocument& request)
{
    Commodity* const good = findCommodity(request.child("commodity").asString());
    if (!good || isAsking)
        return;
    isAsking = true;
    const auto quantity = static_cast<uint32_t>(std::max<int64_t>(request.child("qty").asInt(), 0));
    // At least 1, as the price is divided by it.
    const auto packAmount = static_cast<uint32_t>(std::max(good->info.amount, 1));
    const uint32_t price = good->info.getPrice();
    // The division comes first, so each piece costs whole mana: at 100 for 3, two cost 33 * 2 =
    // 66. A quantity of 0, which also stands for a missing or negative one, means the whole pack
    // at its full price.
    sale.offer({.price = quantity != 0 ? price / packAmount * quantity : price,
                .question = request.child("msg").asStringOr(good->info.longDesc),
                .yes = "SHOP_SCR_BUY",
                .no = "MESSAGEBOX_CANCEL",
                .onPaid = [this, good, quantity] { handOver(*good, quantity); },
                .onClosed = [this] { isAsking = false; }});
}

void MiniShop::handOver(Commodity& good, uint32_t quantity)
{
    good.add(quantity != 0 ? quantity : static_cast<uint32_t>(std::max(good.info.amount, 0)), false);
    if (getCurrentLayoutName() == "SlotMachine" && good.info.name == "luck")
        sendJsonEvent("e_sm_changed_money", this,
                      formatString(R"({"money": %u, "operation": "-"})", good.info.getPrice()));
}
