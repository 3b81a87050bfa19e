/*
 * Opens the support address with the common game query behind it; ask hasSupportPage() first, as
 * opening doesn't check for an empty address.
 */
#include "online/server/SupportPage.h"

#include "core/Device.h"
#include "core/Services.h"
#include "online/server/Networking.h"

static std::string getSupportPage()
{
    return getSettingOrService("support_url", "support_url");
}

bool hasSupportPage()
{
    return !getSupportPage().empty();
}

void openSupportPage()
{
    Device::instance()->openURL(getSupportPage() + "?" + Networking::buildCommonQuery());
}
