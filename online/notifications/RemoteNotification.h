#pragma once

#include "core/Factory.h"
#include "goods/BonusPack.h"
#include "ui/Dialog.h"

#include <string>
#include <vector>

// Something that the makers send to a player. Its kinds are made by the names "remote_notification_" + kind.
class RemoteNotification : public im::FactoryObject
{
public:
    virtual void onLaunched(const std::string& status, const std::string& payload) = 0;    // its turn has come
    bool done = false;                                                                     // the next one may come
};

// Has brought the player here, which is all it wanted.
class RemoteNotificationReminder : public RemoteNotification
{
public:
    void onLaunched(const std::string&, const std::string&) override { done = true; }
};

// A text, and perhaps a button that leads to what it tells of.
// {"message": "NEWS_PLANET", "button": "LOOK", "action": "layout", "params": ["Planet", "crossfade"]}
class RemoteNotificationNews : public RemoteNotification, public DialogDelegate
{
public:
    void onLaunched(const std::string& status, const std::string& payload) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    std::string action;
    std::vector<std::string> parameters;
};

// A present: a bonus pack with a "message".
class RemoteNotificationBonus : public RemoteNotification, public DialogDelegate
{
public:
    void onLaunched(const std::string& status, const std::string& payload) override;

private:
    BonusPack pack;    // as long as its box may show it
};

void registerRemoteNotificationTypes();
