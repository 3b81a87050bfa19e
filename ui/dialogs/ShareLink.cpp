#include "ui/dialogs/ShareLink.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "core/Strings.h"

std::string buildPostTypeLink()
{
    const Device* device = Device::instance();
    return config().getString("share_page_url") + "?post_type=" + device->getShortGameID() + "_" +
           toLower(device->getPlatform()) + "_" + toLower(device->getGameTypeName());
}
