/*
 * Keeps the player's news in memory, oldest first, and saves the whole log whenever something is
 * added or marked as shown. An addition first trims the hints, then limits what is still to be
 * shown, and saves last, so the file holds the result of both. load() starts from an empty log and
 * fixes the path, which later saves use until the next load.
 */
#include "goods/NotificationMng.h"

#include "core/Paths.h"
#include "core/Xml.h"

#include <algorithm>
#include <ranges>
#include <utility>

static constexpr int mostUnshown = 3;
static constexpr int mostHints = 100;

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
    forgetOldHints();
    ++newInLogCount;

    // After a long time away the player is not told everything.
    int unshown = 0;
    // Runs from the newest to the oldest, and news already shown does not use up a place. With a
    // to e all unshown, e, d and c count as 1 to 3, and b, the fourth, is marked as shown without
    // having been seen.
    for (const auto& info : notifications | std::views::reverse)
        info->shown = info->shown || ++unshown > mostUnshown;
    save();
}

// A hint that comes back is news, and in a long game thousands do. All else stays.
void NotificationMng::forgetOldHints()
{
    const auto isHint = [](const auto& info) { return info->message == "HINT_RECHARGED"; };
    // The first match is the oldest hint. This runs after every addition, so removing one is
    // enough to stop the hints from growing beyond the limit.
    if (std::ranges::count_if(notifications, isHint) > mostHints)
        notifications.erase(std::ranges::find_if(notifications, isHint));
}

NotificationInfo* NotificationMng::getFirstUnshown() const
{
    const auto info = std::ranges::find(notifications, false, &NotificationInfo::shown);
    return info == notifications.end() ? nullptr : info->get();
}

void NotificationMng::markShown(NotificationInfo* notification)
{
    // The entry may have been removed since the caller got the pointer. Only addresses are
    // compared here, and the entry is not touched unless it is still in the log.
    if (std::ranges::find(notifications, notification, &std::unique_ptr<NotificationInfo>::get) == notifications.end())
        return;

    notification->shown = true;
    save();
}

void NotificationMng::clear()
{
    // Empties the memory alone: the file and newInLogCount stay as they are.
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
            // The prefix also matches the tags with a number. A plain NotificationInfo does for
            // them too, since the values are read from the elements.
            notifications.push_back(std::make_unique<NotificationInfo>());
            notifications.back()->deserialize(entry);
        }
    }
}

void NotificationMng::reload()
{
    load();
}
