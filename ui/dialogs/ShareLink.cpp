#include "ui/dialogs/ShareLink.h"

#include "core/Device.h"
#include "core/Services.h"
#include "core/Strings.h"

std::string buildPostTypeLink()
{
    const Device* device = Device::instance();
    const std::string page = getService("share_page_address");
    if (page.empty())
        return "";
    return page + "?post_type=" + device->getShortGameID() + "_" + toLower(device->getPlatform()) + "_" +
           toLower(device->getGameTypeName());
}
