#include "online/server/SupportPage.h"

#include "core/Device.h"
#include "core/Services.h"
#include "online/server/Networking.h"

bool hasSupportPage()
{
    return !getService("support_url").empty();
}

void openSupportPage()
{
    Device::instance()->openURL(getService("support_url") + "?" + Networking::buildCommonQuery());
}
