/*
 * Opens the options and the language screen from their layout files, clicks their buttons and
 * compares what is shown with the managers, the settings and the layout changes. The fixture
 * registers the types, makes the opened screen the receiver of "cur_layout" commands and carries
 * out a language change as soon as it is queued. Dialogs are answered through the test box, so
 * each test can look at the screen before and after the answer.
 */
#include "media/sound/MusicManager.h"
#include "media/sound/SoundManager.h"
#include "online/RegisterOnline.h"
#include "online/social/SocialHandlerQueue.h"
#include "screens/RegisterScreens.h"
#include "screens/settings/LayoutLanguage.h"
#include "screens/settings/LayoutOptions.h"
#include "ui/TestBox.h"
#include "ui/TestScreen.h"

class Settings : public WithTestBox<TestScreen>
{
protected:
    Settings()
    {
        registerScreenTypes();
        registerOnlineTypes();
    }

    template <class T> void open(const std::string& file)
    {
        auto screen = std::make_unique<T>();
        screen->loadXmlFile(file);
        screen->willAppear();
        screen->didAppear();
        // The pointer stays valid when root takes over the screen, as moving a unique_ptr doesn't
        // move the object.
        getCommandHandlerRegistry()["cur_layout"] = screen.get();
        root = std::move(screen);
    }
    void clickButton(const std::string& name) { find<JButton>(name)->click(); }
    bool isShown(const std::string& name) { return find<JButton>(name)->isVisible(); }
    // Joins the codes of all marked languages, so that a mark left behind shows up: both at once
    // would give "ENDE".
    std::string getMarkedLanguages()
    {
        std::string marked;
        for (const char* code : {"EN", "DE"})
            if (find<JButton>(code)->findChild("ON")->isVisible())
                marked += code;
        return marked;
    }

    // Reads the language from the setting, so it has to be stored before the change is queued.
    void queueLanguageChange(bool) override { texts.setLanguage(config.getString("options_language")); }

    SoundManager sounds;
    MusicManager music;
};

TEST_F(Settings, aSwitchChangesItsSettingAtOnce)
{
    open<LayoutOptionsLandscape>("options/options.xml");
    const struct
    {
        std::string name, key;
        // Asks the manager itself, so that a value that is stored but not applied is noticed.
        std::function<bool()> isOn;
    } switches[] = {
        {"sound", "options_sound", [&] { return sounds.soundEffectsOn; }},
        {"voice", "options_voice", [&] { return sounds.voicesOn; }},
        {"music", "options_music", [&] { return music.appVolumeFactor() == 1; }},
    };
    for (const auto& [name, key, isOn] : switches)
    {
        EXPECT_TRUE(isShown(name + "_on") && !isShown(name + "_off")) << name;
        // The button that shows tells the present state, so "_on" switches off and "_off" switches
        // on again.
        clickButton(name + "_on");
        EXPECT_FALSE(isOn() || config.getBool(key)) << name;
        EXPECT_TRUE(!isShown(name + "_on") && isShown(name + "_off")) << name;
        clickButton(name + "_off");
        EXPECT_TRUE(isOn() && config.getBool(key)) << name;
    }
}

TEST_F(Settings, aLoginThatWasGivenUpInTheBrowserCanBeTriedAgain)
{
    SocialHandlerQueue requests;
    setServices("facebook_address http://localhost\nfacebook_login_address http://localhost\nfacebook_secret s\n");
    open<LayoutOptionsLandscape>("options/options.xml");
    clickButton("facebook");
    EXPECT_EQ(find<JCheckButton>("facebook")->state, JCheckButton::TurningOn);
    // Coming back without a login sets the button from the real login state. It would otherwise
    // stay in TurningOn.
    dynamic_cast<Layout&>(*root).onResume();
    EXPECT_EQ(find<JCheckButton>("facebook")->state, JCheckButton::Off);
}

TEST_F(Settings, theOptionsAskBeforeTheyChangeTheLanguage)
{
    open<LayoutOptionsLandscape>("options/options.xml");
    EXPECT_EQ(getMarkedLanguages(), "EN");
    clickButton("DE");
    EXPECT_EQ(getMarkedLanguages(), "DE");
    // Declining puts the mark back and stays on the screen.
    box.answer(JMessageBox::RightButton);
    EXPECT_EQ(getMarkedLanguages(), "EN");
    EXPECT_TRUE(layoutChanges.empty());

    // The same choice has to bring up the question again after it was declined.
    clickButton("DE");
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(texts.getCurrentLanguage(), "DE");
    EXPECT_EQ(layoutChanges.back().first, "back");
}

TEST_F(Settings, theLanguageScreenWaitsForTheLastWord)
{
    open<LayoutLanguage>("language/language.xml");
    clickButton("DE");
    // Here a click only marks the language; the question waits for the command.
    EXPECT_TRUE(messages.empty());
    dispatchCommand(Command("language_change", {}, "cur_layout"));
    EXPECT_EQ(messages.back(), "Shall we speak Deutsch from now on?");
    box.answer(JMessageBox::LeftButton);
    EXPECT_EQ(texts.getCurrentLanguage(), "DE");
    EXPECT_EQ(layoutChanges.back().first, "back");
}
