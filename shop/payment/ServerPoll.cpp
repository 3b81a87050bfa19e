#include "shop/payment/ServerPoll.h"

#include "core/Device.h"
#include "platform/http/XsolloRequest.h"

void ServerPoll::threadedFunction()
{
    while (isThreadRunning())
    {
        const int pause = getPause();
        XsolloRequest::perform(reply, "GET", getAddress());
        sleepFor(pause);
    }
}

std::map<std::string, std::string> paymentPollFields()
{
    const Device& device = *Device::instance();
    return {{"game_id", device.getGameID()},
            {"game_type", device.getGameTypeName()},
            {"platform", device.getPlatform()},
            {"store", device.getStore()},
            {"udid", device.getUDID()}};
}
