/*
 * Joins the facts about build and device with slashes and shows them in a label; the short game ID
 * and the achievement ID follow each other without one.
 */
#include "playfield/widgets/ProductID.h"

#include "core/Device.h"
#include "ui/widgets/Label.h"

std::string buildProductIdText()
{
    const Device& device = *Device::instance();
    return device.getVersion() + "/" + device.getRevision() + "/" + device.getGameTypeName() + "/" +
           device.getShortGameID() + device.getAchievementID() + "/" + device.getPlatform() + "/" + device.getStore() +
           "/" + device.getUDID();
}

void ProductID::willAppear()
{
    Widget::willAppear();
    setChildText(*this, "value", false, buildProductIdText());
}
