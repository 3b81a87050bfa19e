/*
 * Plays through the name box, the board and the greeting as a player would. The tests type keys
 * and click on widgets by name, let frames pass, and then compare the greeting, the board written
 * as one line, and the active player. The fixture registers the widgets and loads the profiles
 * before openMenu() shows a layout that holds both ProfileController and UserName. Saving runs
 * through a queue, so a test has to finish it before it looks at a file.
 */
#include "core/KeyCode.h"
#include "core/SaveQueue.h"
#include "core/Strings.h"
#include "core/Utf8.h"
#include "game/profiles/ProfileList.h"
#include "screens/RegisterScreens.h"
#include "ui/JMessageBox.h"
#include "ui/TestScreen.h"
#include "ui/widgets/Label.h"

// A menu that greets the player and can ask who is playing.
struct ProfileScreensTest : TestScreen
{
    ProfileScreensTest()
    {
        registerScreenProfiles();
        players.load();
    }
    // This body runs before the members are destroyed, so the disk still exists for the last
    // writes.
    ~ProfileScreensTest() override
    {
        SaveQueue::instance().finish();    // it writes to our disk
    }

    void openMenu()
    {
        show("Menu", R"(<Layout><ProfileController/><UserName><Text name="txt"/></UserName></Layout>)");
        frames(20);
    }
    // Names ScreenHost outright, so an override in between is passed over: the tests need boxes
    // with buttons to click on.
    JMessageBox* showMessageBoxOfType(const std::string& file, DialogDelegate* delegate, DialogTag tag,
                                      const std::string& message, const std::string& first,
                                      const std::string& second) override
    {
        return ScreenHost::showMessageBoxOfType(file, delegate, tag, message, first, second);
    }
    JMessageBox* fillMessageBox(JMessageBox* box, DialogDelegate* delegate, DialogTag tag, const std::string& message,
                                const std::string& first, const std::string& second) override
    {
        return ScreenHost::fillMessageBox(box, delegate, tag, message, first, second);
    }

    template <class T> T* find(const std::string& name) { return rootWidget.findChildOf<T>(name); }
    void clickOn(const std::string& path)
    {
        Widget* button = &rootWidget;
        // Each name is searched for inside the widget found before: "slot_1/del" is the delete
        // button of that slot and not of another. Every name in the path has to exist.
        for (const std::string& name : splitString(path, "/", true))
            button = button->findChild(name, true);
        FakeScreens::click(button->getGlobalTransform().transformPoint(button->getBounds().getCenter()));
        // Gives one box time to close and the next to open before the test goes on.
        frames(40);
    }
    void type(const std::string& text)
    {
        // Goes by characters, not bytes: "ö" is one key although it takes two bytes in UTF-8.
        // takeCharacter() shortens the rest, which ends the loop.
        for (std::string_view rest = text; !rest.empty();)
        {
            const int key = toKeyCode(takeCharacter(rest));
            rootWidget.keyPressed(key);
            rootWidget.keyReleased(key);
        }
        frames(40);
    }
    std::string greeting() { return getCurrentLayout()->findChildOf<Label>("txt")->getText(); }
    // Writes the visible slots in a row, with a star for the disabled one, which is the chosen
    // one: "Ada* PROFILE_NEW_PLAYER ". Without a board it is empty.
    std::string board()
    {
        std::string names;
        for (int i = 0; JButton* slot = find<JButton>("slot_" + std::to_string(i)); ++i)
            if (slot->isVisible())
                names += slot->findChildOf<Label>("text")->getText() + (slot->enabled ? " " : "* ");
        return names;
    }
    std::string active() { return players.getActive()->getName(); }

    // Switches at once instead of queueing, so a new language shows as soon as the greeting is
    // written again.
    void queueLanguageChange(bool) override { texts.setLanguage(config.getString("options_language")); }

    struct Disk : GameFiles
    {
        using GameFiles::GameFiles;
        bool writeSaveFile(const std::string& path, const std::string& text) override
        {
            return made.writeSaveFile(path, text);
        }
        void removeDirectory(const std::string& path) override { made.removeDirectory(path); }
        bool moveDirectory(const std::string& path, const std::string& newPath) override
        {
            return made.moveDirectory(path, newPath);
        }
    };
    // Declared before the players, so it is built before them and destroyed after them.
    Disk disk{device};
    ProfileList players;
};

TEST_F(ProfileScreensTest, theFirstPlayerSaysTheirNameAndPlaysAtOnce)
{
    openMenu();
    EXPECT_FALSE(find<JButton>("close")->isVisible());
    EXPECT_FALSE(find<JButton>("middle")->enabled);
    // Dismissing isn't the middle answer, and as nobody has a name yet the box comes back.
    dialogs.getCurrentDialog()->dismiss();
    frames(60);
    clickOn("middle");    // before there is a name
    // The space and the "!" are refused, and "\r" presses Enter, which confirms the name.
    type("A d!a\r");
    EXPECT_EQ(active(), "Ada");
    EXPECT_EQ(greeting(), "Hello, Ada!");
    EXPECT_TRUE(dialogs.isIdle());
}

TEST_F(ProfileScreensTest, savesWithoutANameBelongToWhoSaysTheirs)
{
    config.setString("found", "everything");    // in an older version, which asked for no name
    openMenu();
    type("Ada\r");
    EXPECT_EQ(config.getString("found"), "everything");
    // The value was handed over and not copied: the nameless player has nothing left.
    players.setActive("default");
    EXPECT_EQ(config.getString("found"), "");
}

TEST_F(ProfileScreensTest, eachPlayerIsGreetedInTheirLanguage)
{
    // Written before Jo becomes active, as the language is to come from Jo's own settings.
    device.files["save/Jo/config.txt"] = "options_language DE";
    players.add("Jo");
    openMenu();
    players.setActive("Jo");
    frames(2);
    EXPECT_EQ(greeting(), "Hallo, Jo!");
}

TEST_F(ProfileScreensTest, playersAreAddedChosenAndDeletedOnTheBoard)
{
    config.setString("options_language", "DE");
    texts.setLanguage("DE");
    players.add("Ada");
    // With a named player active, the menu opens without asking for a name.
    players.setActive("Ada");
    openMenu();
    sendEvent("e_users");
    frames(40);
    EXPECT_EQ(board(), "Ada* PROFILE_NEW_PLAYER ");

    // With Ada alone this is the slot for a new player. Further down the same number belongs to
    // Jörg.
    clickOn("slot_1");
    type("ada\r");    // somebody has that name
    clickOn("middle");
    type("Jörg");
    clickOn("middle");
    EXPECT_EQ(board(), "Ada* Jörg PROFILE_NEW_PLAYER ");
    EXPECT_EQ(active(), "Ada") << "whoever is new plays once they are chosen";
    // The save is still queued, so the file is complete only after this.
    SaveQueue::instance().finish();
    EXPECT_THAT(device.files["save/profile.json"], testing::HasSubstr("Jörg"));
    clickOn("slot_1");
    clickOn("middle");
    EXPECT_EQ(greeting(), "Hallo, Jörg!") << "in the language of those who play here";

    sendEvent("e_users");
    frames(40);
    EXPECT_EQ(board(), "Ada Jörg* PROFILE_NEW_PLAYER ");
    clickOn("slot_0");
    // Clicking on Ada has merely chosen her. The middle button makes her active.
    EXPECT_EQ(active(), "Jörg");
    clickOn("middle");
    EXPECT_EQ(active(), "Ada");
    // Makes the deleted player the active one, so that somebody else has to take over.
    players.setActive("Jörg");

    sendEvent("e_users");
    frames(40);
    clickOn("slot_1/del");
    clickOn("right");
    EXPECT_TRUE(players.find("Jörg")) << "the player thought better of it";
    // Saying no leaves no box open, so the board has to be asked for again.
    sendEvent("e_users");
    frames(40);
    clickOn("slot_1/del");
    clickOn("left");
    EXPECT_EQ(active(), "Ada");
    // After a deletion the board opens by itself, with the player who took over chosen.
    EXPECT_EQ(board(), "Ada* PROFILE_NEW_PLAYER ");
    clickOn("slot_0/del");
    clickOn("left");
    // Without a named player the nameless one is active again, and the name box is open for the
    // typing below.
    EXPECT_EQ(active(), "default");
    type("ОльгаᎠ\r");    // nobody with a name was left, and no letter has a picture for the last one
    EXPECT_EQ(greeting(), "Hallo, Ольга!");
}
