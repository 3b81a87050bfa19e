/*
 * Shows the child named by the setting, but the surprise in place of the light once the player has
 * the everlasting light or has just bought it. The choice is made when the widget appears and
 * again after that purchase.
 */
#include "screens/shop/AdditionalControll.h"

#include "core/Config.h"
#include "core/JsonDocument.h"
#include "game/state/Light.h"

static const char* const bought = "event_inapp_buy";

void AdditionalControll::willAppear()
{
    Widget::willAppear();
    choose(false);
    hearWhileShown({bought});
}

bool AdditionalControll::onEvent(const Event& event)
{
    const auto* const purchase = event.data.as<JsonDocument>();
    if (purchase && purchase->child("id").asString() == "inapp_pentagram")
        choose(true);
    return false;
}

void AdditionalControll::choose(bool hasLight)
{
    const std::string light = "add_pentagram_rm", surprise = "add_bonuspack_rm";
    const uint32_t everlasting = 3;
    std::string chosen = config().getString("social_net_additional_commodity");
    // hasLight lets a purchase count without relying on getLightType to know of it already.
    if (chosen == light && (hasLight || getLightType() == everlasting))
        chosen = surprise;
    // A setting that names none of the three hides them all.
    for (const std::string& name : {light, surprise, std::string("add_bonuspack")})
        if (Widget* const child = findChild(name))
            child->setVisible(name == chosen);
    sendEvent("event_scrollview_content_changed", this);
}
