/*
 * Turns the payload of a remote notification into a message box or a bonus, once the queue
 * launches it. News stays undone while its box is open, and the answer may run a command from a
 * fixed list; a bonus is done as soon as its box has been requested. The kinds are registered by
 * name at the end, which must happen before messages arrive, as an unregistered kind can't be
 * created.
 */
#include "online/notifications/RemoteNotification.h"

#include "core/Application.h"
#include "core/JsonDocument.h"
#include "goods/BonusPackReward.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"
#include "ui/text/Localization.h"

#include <algorithm>
#include <array>

namespace
{
std::string readText(const JsonDocument& document, const char* name, const char* shortName)
{
    const std::string text = document.child(name).asString();
    return text.empty() ? document.child(shortName).asString() : text;
}

// News leads where buttons lead, and nowhere else.
bool isButtonCommand(const std::string& name)
{
    constexpr std::array commands = {
        "layout", "back_to_layout", "main_menu_play", "play_episode", "select_episode", "game_layout",
        "url",    "rate_game",      "review",         "show_bank",    "add_message",    "msg_box"};
    return std::ranges::find(commands, name) != commands.end();
}
}

void RemoteNotificationNews::onLaunched(const std::string&, const std::string& payload)
{
    const JsonDocument document(payload);
    const std::string message = readText(document, "message", "m"), button = readText(document, "button", "b");
    if (message.empty())
    {
        // Without a text no box opens and dialogClosed never comes, so the news must end here.
        done = true;
        return;
    }

    action = readText(document, "action", "a");
    // A single value counts as a list of one: "p": "Planet" gives the parameter Planet.
    const JsonNodeRef listed = document.child("params") ? document.child("params") : document.child("p");
    if (listed.isArray())
        for (const JsonNodeRef parameter : listed.children())
            parameters.push_back(parameter.asString());
    else if (listed)
        parameters = {listed.asString()};

    // The message may be a key with variants or the text itself, which is shown as it stands if no
    // variant is found.
    const std::string variant = Localization::getRandomString(message);
    const bool leadsOn = !button.empty() && !action.empty();
    showMessageBox(this, 0, variant.empty() ? message : variant, leadsOn ? button : "DISMISS",
                   leadsOn ? "MESSAGEBOX_CANCEL" : "");
}

void RemoteNotificationNews::dialogClosed(Dialog* dialog, DialogTag)
{
    // Any answer ends the news, whether or not it leads on.
    done = true;
    if (getAnswer(dialog) == JMessageBox::LeftButton && isButtonCommand(action))
        Application::instance()->handleCommand(action, parameters);
}

void RemoteNotificationBonus::onLaunched(const std::string&, const std::string& payload)
{
    pack.loadFromJson(payload);
    // A pack that names no stat of its own is counted under a common one.
    if (pack.stat.empty())
        pack.stat = "remote_notification_bonus";
    showBonusPackReward(nullptr, &pack, readText(JsonDocument(payload), "m", "message"), this);
    done = true;
}

void registerRemoteNotificationTypes()
{
    // Each kind has a short and a long name, so the ids "n" and "news" make the same class.
    for (const char* name : {"remote_notification_r", "remote_notification_reminder"})
        registerFactory<RemoteNotificationReminder>(name);
    for (const char* name : {"remote_notification_n", "remote_notification_news"})
        registerFactory<RemoteNotificationNews>(name);
    for (const char* name : {"remote_notification_b", "remote_notification_bonus"})
        registerFactory<RemoteNotificationBonus>(name);
}
