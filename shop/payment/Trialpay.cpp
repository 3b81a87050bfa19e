/*
 * Decides at each appearance whether the offer wall's widget is visible and makes itself its
 * button's delegate; a click then builds the wall's address, with game, game type and device id as
 * query fields.
 */
#include "shop/payment/Trialpay.h"

#include "core/Device.h"
#include "core/Services.h"
#include "platform/http/XsolloRequest.h"

void Trialpay::willAppear()
{
    Widget::willAppear();
    setVisible(hasOfferWall());
    if (auto* const button = findChildOf<JButton>("btn"))
        button->delegate = this;
}

void Trialpay::buttonClicked(JButton*)
{
    Device& device = *Device::instance();
    device.openURL(appendQueryFields(
        getService("offer_wall_address") + getService("offer_wall_campaign"),
        {{"game_id", device.getGameID()}, {"game_type", device.getGameTypeName()}, {"sid", device.getUDID()}}, "?"));
}
