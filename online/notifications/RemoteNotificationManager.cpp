/*
 * Queues the remote notifications that come in, launches them one at a time when the layout
 * changes, and keeps the player's switch for them. Numbers already dealt with are stored in the
 * config, so a repeated message is dropped even after a restart. The switch has two sides, the
 * player's choice in the config and what the device reports; the state says how far they agree,
 * and the token event settles it.
 */
#include "online/notifications/RemoteNotificationManager.h"

#include "core/Config.h"
#include "core/Device.h"
#include "core/JsonDocument.h"
#include "core/Strings.h"
#include "online/server/Networking.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <set>
#include <utility>

namespace
{
const std::string choiceKey = "config_remote_notification_state", processedKey = "processed_remote_notifications";
constexpr DialogTag switchOnTag = 2, switchOffTag = 3;

std::set<uint32_t> readProcessed()
{
    std::set<uint32_t> numbers;
    for (const std::string& field : splitString(config().getString(processedKey), ",", true))
    {
        uint32_t number = 0;
        if (readServerTotal(field, number))
            numbers.insert(number);
    }
    return numbers;
}

// The set is sorted, so the text is too: 8 added to "7,3" gives "3,7,8".
void writeProcessed(const std::set<uint32_t>& numbers)
{
    std::string text;
    for (const uint32_t number : numbers)
        text += (text.empty() ? "" : ",") + std::to_string(number);
    config().setString(processedKey, text);
}
}

RemoteNotificationManager::RemoteNotificationManager()
{
    Device& device = *Device::instance();
    // Without a stored choice the device's setting becomes the choice. From then on the config
    // leads and the device is made to follow.
    if (config().getString(choiceKey).empty())
        config().setBool(choiceKey, device.isRemoteNotificationsEnabled());
    const bool isWanted = config().getBool(choiceKey), agrees = isWanted == device.isRemoteNotificationsEnabled();
    if (!agrees)
        device.setRemoteNotificationsEnabled(isWanted);
    // The agreement was measured before the device was told, so a switch that has only just been
    // asked for counts as Unconfirmed, not On.
    state = !isWanted ? Off : agrees ? On : Unconfirmed;
    for (const char* event : {"event_layout_did_change", "event_remote_notification_token_changed"})
        EventDispatcher::instance().subscribe(event, this);
}

void RemoteNotificationManager::receive(const std::string& text)
{
    const JsonDocument document(text);
    const JsonNodeRef message = document.child("quorv");
    const auto read = [&](const char* name, const char* shortName)
    { return message.child(name) ? message.child(name) : message.child(shortName); };
    uint32_t number = 0;
    if (!readServerTotal(read("number", "n").asString(), number))
        number = 0;
    const JsonNodeRef payload = read("params", "p");
    if (message.child("id"))
        addNotification(message.child("id").asString(), number, payload ? payload.write("") : "");
}

bool RemoteNotificationManager::addNotification(const std::string& kind, uint32_t number, const std::string& payload)
{
    auto notification = createObject<RemoteNotification>("remote_notification_" + kind);
    // An unknown kind is dropped without recording its number.
    if (!notification)
        return false;
    pending.push_back({std::move(notification), number, payload});
    return true;
}

bool RemoteNotificationManager::onEvent(const Event& event)
{
    if (event.name == "event_layout_did_change")
        processPending();
    else
    {
        state = config().getString("social_net_PushToken").empty() ? Off : On;
        if (Networking* const server = getNetworking())
            server->setToken();
    }
    return false;
}

// Launches at most one notification for each call; the loop only passes over numbers already
// processed. The current one is kept until it is done, because its box reports back to it.
void RemoteNotificationManager::processPending()
{
    if (current && !current->done)
        return;
    current.reset();
    std::set<uint32_t> processed = readProcessed();
    while (!pending.empty() && !current)
    {
        PendingRemoteNotification next = std::move(pending.front());
        pending.pop_front();
        if (!processed.insert(next.number).second)
            continue;
        // Stored before the launch, so news isn't told again if the program ends while its box is
        // open.
        writeProcessed(processed);
        current = std::move(next.notification);
        current->onLaunched("launched", next.payload);
    }
}

// The switch

void RemoteNotificationManager::confirmSwitch(bool on, const std::string& eventName)
{
    // Kept until the box is answered, when dialogClosed sends it; a No sends nothing.
    switchEventName = eventName;
    showMessageBox(this, on ? switchOnTag : switchOffTag,
                   on ? "MESSAGEBOX_SET_BONUSES_ON" : "MESSAGEBOX_SET_BONUSES_OFF", "MESSAGEBOX_YES", "MESSAGEBOX_NO");
}

void RemoteNotificationManager::dialogClosed(Dialog* dialog, DialogTag tag)
{
    const auto* const box = dynamic_cast<JMessageBox*>(dialog);
    // Only No keeps things as they are. Closing the box in another way counts as consent, for
    // switching on as well as off.
    if (!box || box->getResult() == JMessageBox::RightButton)
        return;
    const bool on = tag == switchOnTag;
    config().setBool(choiceKey, on);
    Device::instance()->setRemoteNotificationsEnabled(on);
    // Switching on is merely asked for here; onEvent makes it On when a token has come.
    state = on ? Unconfirmed : Off;
    if (!switchEventName.empty())
        sendEvent(switchEventName, this);
}
