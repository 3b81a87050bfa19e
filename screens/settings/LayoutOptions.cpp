/*
 * Keeps the buttons of the options screen in step with the stored settings, the device and the
 * logins. A click is sorted by the part of the button's name before "_"; for most settings it
 * flips the stored value, applies it at once and shows the buttons anew from what is stored.
 * Logins and changes of notifications or the window end elsewhere and come back through onEvent,
 * which refreshes the buttons again. The landscape variant adds languages, which are marked at a
 * click but changed only after the player agrees in a dialog.
 */
#include "screens/settings/LayoutOptions.h"

#include "core/Application.h"
#include "core/Config.h"
#include "core/Device.h"
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"
#include "online/notifications/RemoteNotificationManager.h"
#include "online/social/SocialHandler.h"
#include "screens/settings/LanguageChoice.h"
#include "ui/JMessageBox.h"
#include "ui/LayoutManager.h"
#include "ui/Screens.h"
#include "ui/dialogs/WaitScreen.h"

#include <functional>
#include <map>

namespace
{
struct Setting
{
    std::string key;
    // Does nothing by default, so that buttonClicked can call it for each setting; an empty
    // std::function would throw.
    std::function<void(bool on)> apply = [](bool) {};
};

void applySound(bool on)
{
    SoundManager& sounds = *getSoundManager();
    sounds.soundEffectsOn = on;
    // Switching on gives a sample, so that the player hears the effect at once.
    if (on)
        sounds.play("new_element");
}

void applyVoice(bool on)
{
    SoundManager& sounds = *getSoundManager();
    sounds.voicesOn = on;
    if (on)
        sounds.play("new_element", SoundTable::Voices);
}

void applyMusic(bool on)
{
    // The bool becomes a factor of 1 or 0: the music is muted by its volume, not stopped here.
    getMusicManager()->appVolumeFactor() = on;
}

void announceAds(bool on)
{
    sendTextEvent("event_change_options_ads", getCurrentLayout(), on ? "on" : "off");
}

// By the first part of the names of their buttons.
const std::map<std::string, Setting> settings = {
    {"sound", {"options_sound", applySound}},     {"voice", {"options_voice", applyVoice}},
    {"music", {"options_music", applyMusic}},     {"kids", {"options_kids_safe"}},
    {"notifications", {"options_notifications"}}, {"ads", {"ad_user_enabled", announceAds}},
};
}

// Showing

void LayoutOptions::willAppear()
{
    Layout::willAppear();
    setButtonDelegate(this, true);
    showSettings();
    showNetworks();
    showPresentNews();
    hearWhileShown({"OPTIONS_UPDATE_CONTROLS", "event_remote_notification_token_changed", "e_change_window_mode",
                    "event_fullscreen_changed", "event_social_net_connection_success",
                    "event_social_net_connection_fail"});
}

bool LayoutOptions::onEvent(const Event& event)
{
    if (event.name.starts_with("event_social_net"))
        showNetworks();
    else
        showSettings();
    showPresentNews();
    const RemoteNotificationManager* const news = getRemoteNotifications();
    const std::string* const answer =
        event.name == "event_remote_notification_token_changed" ? event.data.as<std::string>() : nullptr;
    // The answer says "on" while the manager is still off, so the switch didn't take effect and
    // the player is told.
    if (answer && answer->starts_with("on") && news && news->getState() == RemoteNotificationManager::Off)
        showMessageBox(nullptr, 0, "MESSAGEBOX_FAIL_SET_BONUS", "DISMISS");
    return false;
}

// Whether the makers may tell of presents, on devices that can receive such news.
void LayoutOptions::showPresentNews()
{
    const RemoteNotificationManager* const news = getRemoteNotifications();
    const bool isOn = news && news->getState() == RemoteNotificationManager::On;
    // Without a manager all three are hidden. With one, "bonus" shows together with one of the two
    // buttons, and each state other than On counts as off.
    const std::map<std::string, bool> parts = {{"bonus", news}, {"bonus_on", isOn}, {"bonus_off", news && !isOn}};
    for (const auto& [name, visible] : parts)
        setChildVisible(name, visible);
}

void LayoutOptions::showSettings()
{
    const auto show = [this](const std::string& setting, bool on)
    {
        setChildVisible(setting + "_on", on);
        setChildVisible(setting + "_off", !on);
    };
    // Comparing with true turns the value round for the ads: a stored true gives true != true,
    // which is false, so "ads_off" shows. For the others it is compared with false and stays as it
    // is.
    for (const auto& [name, setting] : settings)
        show(name, config().getBool(setting.key) != (name == "ads"));    // "ads_off" offers to switch them off
    if (Device::instance()->hasFullscreenSupport())
        show("fullscreen", Device::instance()->isFullscreen());
}

void LayoutOptions::showNetworks()
{
    for (const char* network : {"facebook", "twitter"})
    {
        auto* const button = findChildOf<JCheckButton>(network);
        if (!button)
            continue;
        button->checkDelegate = this;
        // Set from the real login state, which also ends a TurningOn left behind by a login that
        // was given up.
        button->state = isSocialNetworkLoggedIn(network) ? JCheckButton::On : JCheckButton::Off;
        button->updateStateImages();
    }
}

// Changing

void LayoutOptions::buttonClicked(JButton* button)
{
    const std::string& clicked = button->getName();
    // "sound_off" gives "sound". Without a "_", find returns npos and substr the whole name, so
    // buttons such as "DE" leave at the check below.
    const std::string name = clicked.substr(0, clicked.find('_'));
    if (name == clicked)
        return;
    // The entry of "kids" in the table only serves to show its buttons; its value is changed by
    // the other screen.
    if (name == "kids")    // only somebody who knows the secret may change it
        return changeLayout("PinCode", "crossfade");

    // The visible button tells the present state, so a click on "bonus_on" asks for "off".
    if (name == "bonus")
        Application::instance()->handleCommand("setup_remote_notifications",
                                               {clicked == "bonus_on" ? "off" : "on", "OPTIONS_UPDATE_CONTROLS"});
    else if (name == "fullscreen" && Device::instance()->hasFullscreenSupport())
        Device::instance()->toggleFullscreen();
    else if (const auto setting = settings.find(name); setting != settings.end())
    {
        // Goes by the stored value and not by the button's ending, so it also holds for the ads,
        // whose buttons are the other way round.
        const bool on = !config().getBool(setting->second.key);
        config().setBool(setting->second.key, on);
        setting->second.apply(on);
    }
    showSettings();
}

// When turning on, complete isn't called: the button stays in TurningOn until showNetworks sets
// it, after an event or in onResume. Logging out is settled at once.
void LayoutOptions::confirmChange(JCheckButton* button, std::function<void(bool accepted)> complete)
{
    if (button->state == JCheckButton::TurningOn)
        return connectSocialNetwork(button->getName());    // the player is off to the browser; an event tells the end
    disconnectSocialNetwork(button->getName());
    complete(true);
}

// Languages

void LayoutOptionsLandscape::willAppear()
{
    LayoutOptions::willAppear();
    // Only sets the marks: the current language never leads to a question.
    chooseLanguage(getCurrentLanguage());
}

void LayoutOptionsLandscape::buttonClicked(JButton* button)
{
    LayoutOptions::buttonClicked(button);
    Widget* const field = findChild("field", true);
    Widget* const secondField = findChild("fieldo", true);
    // A language button is told by its direct parent, as its name is just the code of the
    // language.
    const Widget* const parent = button->getParent();
    if (field && secondField && (parent == field || parent == secondField))
        chooseLanguage(button->getName());
}

void LayoutOptionsLandscape::markLanguages(const std::string& code)
{
    markLanguage(findChild("field", true), code);
    markLanguage(findChild("fieldo", true), code);
}

// Marks the choice before asking, so that it can be seen while the dialog is open. The code is
// kept in selectedLanguage because the dialog's answer only tells which button was pressed.
void LayoutOptionsLandscape::chooseLanguage(const std::string& code)
{
    selectedLanguage = code;
    markLanguages(code);
    if (code != getCurrentLanguage())
        askForLanguage(*this, code, this, 1);
}

void LayoutOptionsLandscape::dialogClosed(Dialog* dialog, DialogTag)
{
    // Whatever isn't a clear yes puts the marks back to the language in use.
    if (getAnswer(dialog) != JMessageBox::LeftButton)
        return markLanguages(getCurrentLanguage());
    setWaitScreen(std::make_unique<ChangeLangWaitScreen>());
    changeLanguage(selectedLanguage, this);
    // This layout is spared because its own method is still running and has yet to leave the
    // screen.
    getLayoutManager()->releaseAllExcept(this);
    changeLayout("back", "crossfade");
}
