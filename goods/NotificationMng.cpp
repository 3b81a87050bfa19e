#include "goods/NotificationMng.h"

#include "core/Paths.h"
#include "core/Xml.h"

#include <algorithm>
#include <ranges>
#include <utility>

static constexpr int mostUnshown = 3;
static constexpr size_t mostKept = 100;    // a hint that comes back is news, and in a long game thousands do

NotificationMng::NotificationMng()
{
    load();
    addToReloadList(this);
}

void NotificationMng::addNotification(std::unique_ptr<NotificationInfo> notification)
{
    if (!notification)
        return;

    notifications.push_back(std::move(notification));
    if (notifications.size() > mostKept)
        notifications.erase(notifications.begin(), notifications.end() - mostKept);
    ++newInLogCount;

    // After a long time away the player is not told everything.
    int unshown = 0;
    for (const auto& info : notifications | std::views::reverse)
        info->shown = info->shown || ++unshown > mostUnshown;
    save();
}

NotificationInfo* NotificationMng::getFirstUnshown() const
{
    const auto info = std::ranges::find(notifications, false, &NotificationInfo::shown);
    return info == notifications.end() ? nullptr : info->get();
}

void NotificationMng::markShown(NotificationInfo* notification)
{
    if (std::ranges::find(notifications, notification, &std::unique_ptr<NotificationInfo>::get) == notifications.end())
        return;

    notification->shown = true;
    save();
}

void NotificationMng::clear()
{
    notifications.clear();
}

void NotificationMng::save()
{
    TiXmlElement root("Notifications");
    addXmlTextInt(addXmlElement(&root, "NewInLogCount"), newInLogCount);
    for (const auto& info : notifications)
        info->serialize(addXmlElement(&root, info->getTagName()));
    saveXml(path, root);
}

void NotificationMng::load()
{
    clear();
    newInLogCount = 0;
    path = getSavePath("notifications_save.xml");

    TiXmlDocument document;
    if (!loadSavedXml(document, path, "Notifications"))
        return;

    for (auto* entry : getXmlChildren(document.RootElement()))
    {
        if (entry->ValueStr() == "NewInLogCount")
            newInLogCount = getXmlTextInt(entry);
        else if (entry->ValueStr().starts_with("Notification"))
        {
            notifications.push_back(std::make_unique<NotificationInfo>());
            notifications.back()->deserialize(entry);
        }
    }
}

void NotificationMng::reload()
{
    load();
}
