/*
 * Plays the notification layout against a log of two pieces, moving time on in steps of 100 ms.
 * The tests follow the order of the news, the wait for a dialog to close, and the return of a
 * piece that was on screen too briefly.
 */
#include "goods/NotificationMng.h"
#include "progression/RegisterProgression.h"
#include "ui/TestScreen.h"
#include "ui/widgets/JButton.h"
#include "ui/widgets/Label.h"

#include <gmock/gmock.h>

class Notifications : public TestScreen, public CommandHandler
{
protected:
    Notifications()
    {
        registerProgressionTypes();
        // Each text is also the parameter of its click command, so a click reveals which piece it
        // belonged to.
        for (const char* message : {"First", "Second"})
            log.addNotification(std::make_unique<NotificationInfo>(message, "icons/hint.png", "layout", message));
        getCommandHandlerRegistry()[""] = this;
        load(R"(<Widget><Notification name="news" xml="/interface/notification.xml"/></Widget>)");
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>& parameters) override
    {
        return FakeApplication::handleCommand(name, parameters);
    }

    std::string getShown() { return find<Widget>("note")->isVisible() ? find<Label>("msg")->getText() : ""; }
    void wait(double seconds) { update(100, static_cast<int>(seconds * 10)); }

    NotificationMng log;
};

TEST_F(Notifications, comeDownOneAfterTheOther)
{
    EXPECT_EQ(getShown(), "") << "the screen has only just appeared";
    wait(1);
    EXPECT_EQ(getShown(), "First");
    EXPECT_TRUE(find<JImage>("icon")->isVisible());
    wait(3);
    EXPECT_EQ(getShown(), "First");
    wait(2);
    EXPECT_EQ(getShown(), "Second");
    // Just one command may arrive; the one of "First" must be gone from the button by now.
    find<JButton>("clicker")->click();
    EXPECT_THAT(commands, testing::ElementsAre(testing::Pair("layout", testing::ElementsAre("Second"))));
    wait(6);
    EXPECT_EQ(getShown(), "");
    EXPECT_EQ(log.getFirstUnshown(), nullptr);
}

TEST_F(Notifications, waitWhileADialogIsOpen)
{
    sendEvent("e_dialog_show");
    wait(2);
    EXPECT_EQ(getShown(), "");
    sendEvent("e_dialog_hide");
    wait(0.2);
    EXPECT_EQ(getShown(), "First");
}

TEST_F(Notifications, thatWereHardlySeenComeAgain)
{
    wait(0.8);
    EXPECT_EQ(getShown(), "First");
    // The widget must forget the open dialog when it appears again, or the last check would find
    // nothing.
    sendEvent("e_dialog_show");    // which the widget will not hear the end of
    root->willDisappear();
    // This half second must not count as seen, or "First" would be marked and "Second" would come
    // at the end.
    wait(0.5);    // while the next screen comes
    root->didDisappear();
    root->willAppear();
    root->didAppear();
    // Back on screen, the news has to wait again until the layout lets it begin.
    wait(0.1);
    EXPECT_EQ(getShown(), "");
    wait(1);
    EXPECT_EQ(getShown(), "First");
}
