#pragma once

#include "core/IReload.h"
#include "core/Published.h"
#include "goods/NotificationInfo.h"

#include <memory>
#include <vector>

// The log of all that the player was told. It is saved in "notifications_save.xml".
class NotificationMng : public IReload
{
public:
    NotificationMng();    // loads the log

    void addNotification(std::unique_ptr<NotificationInfo> notification);
    NotificationInfo* getFirstUnshown() const;    // null when all have been shown
    void markShown(NotificationInfo* notification);

    void clear();
    void save();
    void load();
    void reload() override;

    // Oldest first
    const std::vector<std::unique_ptr<NotificationInfo>>& getNotifications() const { return notifications; }
    int newInLogCount = 0;    // added since the player last opened the log

private:
    void forgetOldHints();

    std::vector<std::unique_ptr<NotificationInfo>> notifications;
    std::string path;    // where the log was read; news that come while the player changes belong there
    Published<NotificationMng> published{this};
};

inline NotificationMng* getNotifications()
{
    return Published<NotificationMng>::get();
}
