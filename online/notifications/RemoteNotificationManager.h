#pragma once

#include "core/EventDispatcher.h"
#include "core/Published.h"
#include "online/notifications/RemoteNotification.h"

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

// Shows what the makers send, one thing at each change of the screen and each only once, and lets the player switch it
// off. Exists only on devices that can receive such things.
class RemoteNotificationManager : public EventListener, public DialogDelegate
{
public:
    enum State
    {
        Off = 0,
        Unconfirmed = 1,    // switched on here; the device hasn't answered yet
        On = 2
    };

    RemoteNotificationManager();

    void receive(const std::string& text);    // {"quorv": {"id": "news", "number": 7, "params": {...}}}
    bool addNotification(const std::string& kind, uint32_t number, const std::string& payload);
    void confirmSwitch(bool on, const std::string& eventName);    // asks first; the event tells of a change
    State getState() const { return state; }

    bool onEvent(const Event& event) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    struct PendingRemoteNotification
    {
        std::unique_ptr<RemoteNotification> notification;
        uint32_t number = 0;
        std::string payload;
    };
    void processPending();

    std::deque<PendingRemoteNotification> pending;
    std::unique_ptr<RemoteNotification> current;
    std::string switchEventName;
    State state = Off;
    Published<RemoteNotificationManager> published{this};
};

inline RemoteNotificationManager* getRemoteNotifications()
{
    return Published<RemoteNotificationManager>::get();
}
